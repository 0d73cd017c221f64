import { useTranslation } from 'react-i18next';
import { BottomSheet } from '@/components/overlays/BottomSheet';
import { MATCH_INVITE_METHODS, type RelationType } from './invitations';
import './InviteSheet.css';

const CLASS_NAMES = {
  overlay: 'bottom-sheet-overlay match-modal-overlay show',
  panel: 'bottom-sheet match-modal-sheet',
};

interface InviteSheetProps {
  relation: RelationType;
  onChoose: () => void;
  onClose: () => void;
}

export function InviteSheet({ relation, onChoose, onClose }: InviteSheetProps) {
  const { t } = useTranslation('match');
  const title = t(`modal_title_${relation}`);

  return (
    <BottomSheet
      label={title}
      classNames={CLASS_NAMES}
      onClose={onClose}
      panelProps={{ 'data-bottom-bar': true }}
    >
      <h2>{title}</h2>
      <p>{t(`modal_subtitle_${relation}`)}</p>
      {MATCH_INVITE_METHODS.map(({ icon, titleKey, descKey }) => (
        <button key={titleKey} type="button" className="match-modal-method" onClick={onChoose}>
          <i aria-hidden="true">{icon}</i>
          <span>
            {t(titleKey)}
            <small>{t(descKey)}</small>
          </span>
          <span className="match-chevron" aria-hidden="true">
            ›
          </span>
        </button>
      ))}
      <button type="button" className="match-modal-close" onClick={onClose}>
        {t('cancel')}
      </button>
    </BottomSheet>
  );
}
