import { classNames } from '@/lib/dom/classNames';

export const ErrorLine = ({ text, className }: { text: string | null | undefined; className?: string }) =>
  text ? (
    <p className={classNames('error-box', className)} role="alert">
      {text}
    </p>
  ) : null;
