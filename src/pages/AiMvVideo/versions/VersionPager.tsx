import { MvCarouselNavButton } from '../controls/MvCarouselNavButton';
import './VersionPager.css';

interface VersionPagerProps {
  versions: readonly { id: string }[];
  index: number;
  /** The version that is used in the MV. */
  chosenId?: string;
  previousLabel: string;
  nextLabel: string;
  onTurn(step: -1 | 1): void;
}

/** The buttons and dots of a carousel of versions. */
export function VersionPager({
  versions,
  index,
  chosenId,
  previousLabel,
  nextLabel,
  onTurn,
}: VersionPagerProps) {
  return (
    <div className="mv-version-pager">
      <MvCarouselNavButton
        direction="previous"
        label={previousLabel}
        disabled={index === 0}
        onClick={() => onTurn(-1)}
      />
      <span className="mv-version-pager-dots" aria-hidden="true">
        {versions.map(({ id }, position) => (
          <i key={id} data-visible={position === index} data-chosen={id === chosenId} />
        ))}
      </span>
      <MvCarouselNavButton
        direction="next"
        label={nextLabel}
        disabled={index === versions.length - 1}
        onClick={() => onTurn(1)}
      />
    </div>
  );
}
