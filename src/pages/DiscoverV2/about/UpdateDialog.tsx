/*
 * Shows the update on offer with its version, notes, size and shortened checksum, and renders
 * nothing without an offer. The buttons hand control back to the update state passed in: `apply`
 * starts the update and `postpone` dismisses it, even while it is being applied. For a forced
 * offer the postpone button is left out, and `postpone` itself ignores such an offer, so closing
 * the dialog has no effect either.
 */
import { Dialog } from '@/components/overlays/Dialog';
import { formatUpdateSize } from '../model/updateSize';
import type { AppUpdate } from './useAppUpdate';
import './UpdateDialog.css';

const CHECKSUM_PREFIX_LENGTH = 12;

const WORDING = {
  native: { kicker: 'APP UPDATE', latest: '最新 APP 版本', applying: '打开中...' },
  web: { kicker: 'WEB UPDATE', latest: '最新 Web 版本', applying: '下载中...' },
};

export function UpdateDialog({ update: { offer, applying, postpone, apply } }: { update: AppUpdate }) {
  if (!offer) return null;
  const wording = WORDING[offer.kind];
  // Null leaves out the build suffix. The test below is against null and not for truth, so a build
  // 0 would still be shown.
  const build = offer.kind === 'native' ? offer.latestBuild : null;
  const checksum = offer.sha256 && `SHA256 ${offer.sha256.slice(0, CHECKSUM_PREFIX_LENGTH)}...`;
  // An unknown size is an empty string and a missing checksum is falsy; filtering both keeps a
  // lone separator out of the line.
  const meta = [formatUpdateSize(offer.fileSize), checksum].filter(Boolean).join(' · ');

  return (
    <Dialog
      title={offer.title}
      lead={<p className="dv2-kicker">{wording.kicker}</p>}
      showClose={false}
      onClose={postpone}
      classNames={{ overlay: 'dialog-overlay dv2-update-overlay', panel: 'dialog-panel dv2-dialog' }}
    >
      <div className="dialog-body dv2-update">
        <p className="dv2-update-version">
          {wording.latest}
          <strong>
            {offer.latestVersion}
            {build !== null && ` · build ${build}`}
          </strong>
        </p>
        <p className="dv2-update-notes">{offer.message || '本次更新优化了应用体验。'}</p>
        {meta && <p className="dv2-update-meta">{meta}</p>}
      </div>
      <div className="dialog-actions">
        {!offer.force && (
          <button type="button" className="button" onClick={postpone}>
            稍后更新
          </button>
        )}
        <button type="button" className="button button--primary" disabled={applying} onClick={apply}>
          {applying ? wording.applying : '立即更新'}
        </button>
      </div>
    </Dialog>
  );
}
