/*
 * Lists prepared detail rows as term and description pairs, translating the labels but showing
 * each text as it is given.
 */
import { useTranslation } from 'react-i18next';
import type { DetailRow } from './shotTexts';
import './DetailRows.css';

export function DetailRows({ rows }: { rows: readonly DetailRow[] }) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <dl className="mv-shot-rows">
      {rows.map(({ labelKey, text }) => (
        <div key={labelKey}>
          <dt>{t(labelKey)}</dt>
          <dd>{text}</dd>
        </div>
      ))}
    </dl>
  );
}
