/*
 * Loads the proposal named in the route and shows it as a card above the co-building sheet. It
 * fetches a list of proposals from the feed and searches that for the id. Loading, or a failure
 * without data, takes over the page, while a proposal that is not found falls through to
 * placeholder texts.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link, useNavigate, useParams } from 'react-router';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { errorText } from '@/services/api/errorText';
import { fetchFeed } from '@/services/social/posts';
import { CobuildSheet, type CobuildStep } from './CobuildSheet';
import { ProposalCard } from './ProposalCard';
import type { Proposal } from './proposal';
import './ProposalDetail.css';

const SEARCHED_PROPOSALS = 100;
const DISCOVER_PATH = '/discover-v2';

export default function ProposalDetail() {
  const { t } = useTranslation('social');
  const navigate = useNavigate();
  const { proposalId } = useParams();
  // Held here because both children move it: the card's participate button returns the sheet to
  // the choice, and the sheet itself asks for the other steps.
  const [step, setStep] = useState<CobuildStep>('choice');
  const { data, error, loading, reload } = useLatestLoad(proposalId ?? null, async () => {
    const proposals = await fetchFeed({ postType: 'proposal', limit: SEARCHED_PROPOSALS });
    return proposals.find(({ id }) => id === proposalId);
  });

  // An error while data is at hand does not hide the proposal.
  if (loading || (error && !data)) {
    return (
      <div className="app proposal-page">
        <Link className="proposal-back" to={DISCOVER_PATH}>
          {t('btn_back_discover')}
        </Link>
        {loading ? (
          <GlyphNotice role="status">{t('loading_proposal')}</GlyphNotice>
        ) : (
          <LoadFailed text={errorText(error, t('error_proposal_load_failed'))} onRetry={reload} />
        )}
      </div>
    );
  }

  // Status and type are left out, so the card uses its first status and the default tag. The zero
  // counts give heat 0, which still lights one dot.
  const proposal: Proposal = data ?? {
    proposal_title: t('fallback_proposal_title'),
    body: t('fallback_proposal_body'),
    author: { display_name: t('fallback_author_name') },
    likes_count: 0,
    comments_count: 0,
    created_at: new Date().toISOString(),
  };

  return (
    <div className="app proposal-page">
      <Link className="proposal-back" to={DISCOVER_PATH}>
        {t('btn_back_discover')}
      </Link>
      <main className="proposal-scroll">
        <ProposalCard proposal={proposal} onParticipate={() => setStep('choice')} />
      </main>
      <CobuildSheet step={step} onStep={setStep} onConfirm={() => navigate(DISCOVER_PATH)} />
    </div>
  );
}
