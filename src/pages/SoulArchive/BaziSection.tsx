import { useTranslation } from 'react-i18next';
import { asRecord, isRecord, type JsonRecord } from '@/lib/values';
import { pillarList, text } from '@/services/insight/model/baziData';
import { useAuth } from '@/state/auth';
import { isEnglish } from '@/texts/languages';
import { ArchiveLink, ArchiveSection } from './ArchiveSection';
import { useMissingChart } from './useMissingChart';
import './BaziSection.css';

const EDIT_PATH = '/profile?from=edit';
const PILLAR_TITLES = ['pillar_year', 'pillar_month', 'pillar_day', 'pillar_hour'] as const;

interface Pillar {
  stem: string;
  branch: string;
  elements: string;
}

const SAMPLE_PILLARS: Pillar[] = [
  { stem: '甲', branch: '子', elements: '木 · 水' },
  { stem: '丙', branch: '寅', elements: '火 · 木' },
  { stem: '戊', branch: '辰', elements: '土 · 土' },
  { stem: '庚', branch: '午', elements: '金 · 火' },
];

const pillarsOf = (chart: JsonRecord): Pillar[] =>
  pillarList(chart).map(({ value }) => {
    const [stem, branch] = [asRecord(value.天干), asRecord(value.地支)];
    return {
      stem: text(stem.天干),
      branch: text(branch.地支),
      elements: `${text(stem.五行)} · ${text(branch.五行)}`,
    };
  });

function Chart({ pillars, reading }: { pillars: Pillar[]; reading: string[] }) {
  const { t, i18n } = useTranslation('soulArchive');
  return (
    <>
      <div className="soul-pillars">
        {pillars.map(({ stem, branch, elements }, index) => (
          <div key={index} className="soul-pillar">
            <span>{t(PILLAR_TITLES[index]!)}</span>
            <b>{stem}</b>
            <b>{branch}</b>
            <span>{elements}</span>
          </div>
        ))}
      </div>
      <div className="soul-reading">
        <h3>{t('bazi_reading_label')}</h3>
        <p>{reading.join(isEnglish(i18n.language) ? ' ' : '')}</p>
      </div>
    </>
  );
}

export function BaziSection() {
  const { t } = useTranslation('soulArchive');
  const chart = useAuth().profile?.bazi_data;
  const status = useMissingChart();

  if (!isRecord(chart)) {
    const notice = status !== 'idle' && (
      <p className={`soul-notice is-${status}`} role="status">
        {t(`bazi_retry_${status}`)}
      </p>
    );
    return (
      <ArchiveSection
        glyph="☯"
        title={t('section_bazi_title')}
        notice={notice}
        unlock={{ label: t('bazi_create_archive_btn'), path: EDIT_PATH }}
      >
        <Chart
          pillars={SAMPLE_PILLARS}
          reading={[
            t('bazi_placeholder_day_master'),
            t('bazi_placeholder_zodiac'),
            t('bazi_placeholder_nayin'),
          ]}
        />
      </ArchiveSection>
    );
  }

  const day = asRecord(chart.日柱);
  const reading = [
    t('bazi_summary_day_master', {
      dayMaster: text(chart.日主),
      element: text(asRecord(day.天干).五行),
      baziChars: text(chart.八字),
    }),
    t('bazi_summary_zodiac', { zodiac: text(chart.生肖), lunar: text(chart.农历) }),
    t('bazi_summary_nayin', { nayin: text(day.纳音), minggong: text(chart.命宫) }),
  ];
  return (
    <ArchiveSection glyph="☯" title={t('section_bazi_title')}>
      <Chart pillars={pillarsOf(chart)} reading={reading} />
      {/* Only these: if it made room for every card's buttons, the ball would jump about during scrolling. */}
      <div className="soul-actions" data-keep-clear>
        <ArchiveLink path={EDIT_PATH}>{t('bazi_change_btn')}</ArchiveLink>
        <ArchiveLink path="/bazi-detail" isPrimary>
          {t('bazi_detail_btn')}
        </ArchiveLink>
      </div>
    </ArchiveSection>
  );
}
