/*
 * Lays out the explore page: the star map, a translated hint and the floating entries, with no
 * state of its own.
 */
import { useTranslation } from 'react-i18next';
import { ExploreFloatingEntries } from '@/features/exploreEntries/ExploreFloatingEntries';
import { ConceptStarChain } from './ConceptStarChain';
import './Explore.css';

export default function Explore() {
  const { t } = useTranslation('explore');
  return (
    <div id="page-explore" className="page active explore-page-dark-theme">
      <ConceptStarChain />
      <p className="explore-hint">{t('hint')}</p>
      <ExploreFloatingEntries />
    </div>
  );
}
