/*
 * Checks which problem a draft reports in each mode, and which of its fields end up in the post
 * that is sent.
 */
import { expect, it } from 'vitest';
import { type Draft, draftProblem, emptyDraft, toNewPost } from './draft';

// Each row overrides only the fields it names and takes the rest from emptyDraft. Whitespace
// counts as empty.
it.each<[Draft['mode'], Partial<Draft>, string | null]>([
  ['inspiration', { text: ' \n ' }, 'error_empty_content'],
  ['inspiration', { text: 'a' }, 'error_select_category'],
  ['proposal', { text: 'a', proposalTitle: ' ' }, 'error_empty_proposal_title'],
  ['proposal', { text: 'a', proposalTitle: 'b' }, null],
  ['circle', { text: 'a' }, null],
])('checks a draft in %s mode with %o', (mode, fields, problem) => {
  expect(draftProblem({ ...emptyDraft(mode), ...fields })).toBe(problem);
});

it("sends a proposal without an inspiration's choices", () => {
  const draft: Draft = {
    ...emptyDraft('proposal'),
    text: ' a ',
    proposalTitle: ' b ',
    visibility: 'private',
    categoryId: 'c',
  };
  // The draft holds a category, so toEqual would fail if category_id came along.
  expect(toNewPost(draft, [])).toEqual({
    post_type: 'proposal',
    body: 'a',
    visibility: 'public',
    proposal_type: 'feature',
    proposal_title: 'b',
    media: [],
  });
  // Only the mode differs here, so the same choices must now come through.
  expect(toNewPost({ ...draft, mode: 'inspiration' }, [])).toMatchObject({
    visibility: 'private',
    category_id: 'c',
  });
});
