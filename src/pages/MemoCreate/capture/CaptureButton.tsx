import type { ComponentProps } from 'react';
import './CaptureButton.css';

/** The large round button at the bottom, which starts a text or a recording. */
export function CaptureButton(props: ComponentProps<'button'>) {
  return <button type="button" className="memo-capture-button" data-guide="memo-capture" {...props} />;
}
