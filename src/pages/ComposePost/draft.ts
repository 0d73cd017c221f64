import type { PostImageUpload } from '@/services/media/imageUploads';
import type { NewPost } from '@/services/social/postPublishing';
import type { CircleVisibility, PostType, PostVisibility, ProposalType } from '@/services/social/posts';

/** Everything typed and chosen; a change of the mode keeps all of it. */
export interface Draft {
  mode: PostType | 'circle';
  text: string;
  /** Ids of the picked images. */
  images?: string[];
  categoryId?: string;
  visibility: PostVisibility;
  circleVisibility: CircleVisibility;
  proposalType: ProposalType;
  proposalTitle: string;
  /** Made when the draft is first sent, so that a repeat isn't stored twice. An edited draft is a new post. */
  requestId?: string;
}

export const emptyDraft = (mode: Draft['mode']): Draft => ({
  mode,
  text: '',
  visibility: 'public',
  circleVisibility: 'circle_only',
  proposalType: 'feature',
  proposalTitle: '',
});

/** The text key of the first thing that the draft lacks. */
export function draftProblem({ mode, text, categoryId, proposalTitle }: Draft) {
  if (!text.trim()) return 'error_empty_content';
  if (mode === 'inspiration' && !categoryId) return 'error_select_category';
  if (mode === 'proposal' && !proposalTitle.trim()) return 'error_empty_proposal_title';
  return null;
}

/** A proposal is always public and has no category, whatever was chosen for an inspiration. */
export function toNewPost(draft: Draft, media: PostImageUpload[]): NewPost {
  const content = { body: draft.text.trim(), media };
  if (draft.mode !== 'proposal') {
    return {
      ...content,
      post_type: 'inspiration',
      category_id: draft.categoryId,
      visibility: draft.visibility,
    };
  }
  return {
    ...content,
    post_type: 'proposal',
    visibility: 'public',
    proposal_type: draft.proposalType,
    proposal_title: draft.proposalTitle.trim(),
  };
}
