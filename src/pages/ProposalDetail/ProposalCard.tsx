/*
 * Renders one proposal as a card with its author, status, type, text, figures, two buttons and a
 * row of contributors. What it shows is derived from the proposal prop during render, apart from
 * the fixed sample contributors and a local seconded flag. Lookup tables turn raw status and type
 * values into translation keys, each with a fallback, so a proposal lacking these fields still
 * renders. Taking part is handed to the parent through onParticipate.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LongText } from '@/components/controls/LongText';
import { formatCommentTime } from '@/services/social/commentTexts';
import { groupDigits, HEAT_DOTS, isHeatDotLit, type Proposal, proposalHeat } from './proposal';

const AUTHOR_BADGES = [
  { glyph: '✦', tone: 'dream' },
  { glyph: '🌿', tone: 'growth' },
  { glyph: '🌙', tone: 'dream' },
  { glyph: '🌸', tone: 'growth' },
];

/**
 * The first row doubles as the fallback for a missing or unlisted status, so its position matters.
 */
const STATUSES = [
  { status: 'published', text: 'status_active', tone: 'active' },
  { status: 'draft', text: 'status_draft', tone: 'review' },
  { status: 'hidden', text: 'status_hidden', tone: 'review' },
  { status: 'deleted', text: 'status_deleted', tone: 'done' },
] as const;

const TAGGED_TYPES = ['feature', 'tool', 'activity'] as const;

/** They contribute coins and work alternately. */
const SAMPLE_CONTRIBUTORS = [
  { name: '星野', glyph: '🌙' },
  { name: '阿澈', glyph: '🌿' },
  { name: '小满', glyph: '🌸' },
  { name: '南风', glyph: '🍃' },
  { name: '知秋', glyph: '🍂' },
  { name: '云栖', glyph: '🌊' },
  { name: '拾光', glyph: '🌟' },
].map((person, index) => ({ ...person, kind: index % 2 === 0 ? 'coin' : 'work' }));

export function ProposalCard({ proposal, onParticipate }: { proposal: Proposal; onParticipate: () => void }) {
  const { t } = useTranslation('social');
  // Lives in this card alone: pressing the button turns a loaded count of 12 into 13 on its label,
  // and pressing again returns it to 12. Figures keeps showing the loaded count.
  const [isSeconded, setSeconded] = useState(false);
  const name = proposal.author?.display_name;
  // Picks the badge from the first UTF-16 code unit, so a name keeps its badge across renders. A
  // name starting with "A" has code 65, and 65 % 4 = 1 selects the second row. A null or empty
  // name needs the fallback character, because charCodeAt(0) on an empty string gives NaN and no
  // row.
  const badge = AUTHOR_BADGES[(name || '灵').charCodeAt(0) % AUTHOR_BADGES.length]!;
  const status = STATUSES.find((row) => row.status === proposal.status) ?? STATUSES[0];
  // An unlisted or missing type ends in the key proposal_tag_default.
  const type = TAGGED_TYPES.find((tagged) => tagged === proposal.proposal_type) ?? 'default';
  // The author comes first. The glyph serves as the React key in the list below, so it must stay
  // unique among these entries.
  const contributors = [{ name: name || '匿名用户', glyph: '✦', kind: 'author' }, ...SAMPLE_CONTRIBUTORS];

  return (
    <article className="proposal-card">
      <header className="proposal-head">
        <span className="proposal-glyph" data-tone={badge.tone} aria-hidden="true">
          {badge.glyph}
        </span>
        <div>
          {name || t('anonymous')}
          <small>{t('time_initiated', { time: formatCommentTime(proposal.created_at) })}</small>
        </div>
        <span className="proposal-status" data-tone={status.tone}>
          {t(status.text)}
        </span>
      </header>
      <div>
        <p className="proposal-type">{t(`proposal_tag_${type}`)}</p>
        <h1>{proposal.proposal_title?.trim() || t('untitled_proposal')}</h1>
        <p className="proposal-body">
          <LongText text={proposal.body} />
        </p>
      </div>
      <Figures proposal={proposal} />
      <div className="proposal-pair">
        <button
          type="button"
          className="button"
          aria-pressed={isSeconded}
          onClick={() => setSeconded(!isSeconded)}
        >
          ✦ {t(isSeconded ? 'btn_seconded' : 'btn_second')} {proposal.likes_count + (isSeconded ? 1 : 0)}
        </button>
        <button type="button" className="button button--primary" onClick={onParticipate}>
          ⚡ {t('btn_participate')}
        </button>
      </div>
      <section>
        <h2 className="field-label">{t('label_contributors')}</h2>
        <ul className="proposal-contributors">
          {contributors.map((person) => (
            <li key={person.glyph} title={person.name}>
              <span className="proposal-glyph" data-tone={person.kind} aria-hidden="true">
                {person.glyph}
              </span>
              {person.name}
            </li>
          ))}
        </ul>
      </section>
    </article>
  );
}

function Figures({ proposal }: { proposal: Proposal }) {
  const { t } = useTranslation('social');
  // A target of 0 is treated like a missing one and shows the pending text.
  const target = proposal.proposal_target_coins;
  // Computed once for both the number and the dots: 3 likes, 4 comments and no collections give 7,
  // which lights two dots.
  const heat = proposalHeat(proposal);

  return (
    <div className="proposal-pair">
      <div className="proposal-figure">
        {t('stat_supporters')}
        <b>{groupDigits(proposal.likes_count)}</b>
        {target ? t('coin_format', { value: groupDigits(target) }) : t('coin_target_pending')}
      </div>
      <div className="proposal-figure">
        {t('stat_heat')}
        <b>{groupDigits(heat)}</b>
        <span className="proposal-heat" aria-hidden="true">
          {HEAT_DOTS.map((dot) => (
            <i key={dot} data-lit={isHeatDotLit(dot, heat)} />
          ))}
        </span>
      </div>
    </div>
  );
}
