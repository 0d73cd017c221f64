/*
 * Puts an image into a frame with a placeholder and marks the frame once the image has loaded. The
 * outer component uses the trimmed source as a key, so a new source mounts a new frame, which
 * starts as not loaded.
 */
import { type ComponentProps, useState } from 'react';
import { classNames } from '@/lib/dom/classNames';
import { imageLoadingProps } from './imageLoading';
import { MvSceneThumb, type MvSceneTone } from './MvSceneThumb';
import './MvSceneImage.css';

interface MvSceneImageProps extends ComponentProps<'img'> {
  tone?: MvSceneTone;
  large?: boolean;
  frameClassName?: string;
}

/** An image with a drawn placeholder, which is visible until the image has loaded, or if it fails. */
export function MvSceneImage({ src, ...props }: MvSceneImageProps) {
  // A missing and a blank source both become an empty string, for which no `img` is rendered.
  const source = src?.trim() ?? '';
  return <SceneFrame key={source} src={source} {...props} />;
}

function SceneFrame({
  tone = 'signal',
  large,
  frameClassName,
  alt = '',
  onLoad,
  onError,
  ...image
}: MvSceneImageProps) {
  const [isLoaded, setLoaded] = useState(false);
  return (
    <span className={classNames('mv-scene-image-frame', frameClassName, isLoaded && 'is-loaded')}>
      <MvSceneThumb tone={tone} large={large} />
      {image.src && (
        <img
          {...imageLoadingProps()}
          {...image}
          alt={alt}
          onLoad={(event) => {
            setLoaded(true);
            onLoad?.(event);
          }}
          onError={(event) => {
            // Matters if an image fails after an earlier success, for example when `srcSet`
            // changes, which leaves the key as it is.
            setLoaded(false);
            onError?.(event);
          }}
        />
      )}
    </span>
  );
}
