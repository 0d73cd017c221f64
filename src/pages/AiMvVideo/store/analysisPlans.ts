import { normalizeWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import type { MvProject } from '@/services/mv/model/project/project';
import type { MvAudioAnalysis } from '@/services/mv/model/song/audioAnalysis';
import type { Changes } from './workspace';

/**
 * The server derives two plans from an analysis. They are applied together with it, or the next save would
 * erase them.
 */
export function analysisWithPlans(audioAnalysis: MvAudioAnalysis, project: MvProject): Changes {
  const draft = normalizeWorkflowDraft(project.metadata);
  return {
    audioAnalysis,
    musicReferencePlan: draft?.musicReferencePlan ?? null,
    musicDirectionPlan: draft?.musicDirectionPlan ?? null,
    audioAnalysisTask: null,
    audioAnalysisError: '',
  };
}
