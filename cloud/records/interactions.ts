import type { Queries } from '../contract';

type InteractionType = 'like' | 'collect';

/** Something that users can like or collect. */
export interface Target {
  interaction: InteractionType;
  type: string;
  id: string;
}

interface InteractionState {
  /** Whether the profile itself likes or collects it. */
  active: boolean;
  interaction_count: number;
  matched_count: number;
}

export async function interactionState(
  rows: Queries,
  profileId: string,
  { interaction, type, id }: Target,
): Promise<InteractionState> {
  const state = await rows.one<InteractionState>(
    `select coalesce(bool_or(profile_id = $1), false) as active, count(*)::int as interaction_count,
        (select count(*)::int from profile_works where target_type = $3 and target_id = $4) as matched_count
      from work_interactions where interaction_type = $2 and target_type = $3 and target_id = $4`,
    [profileId, interaction, type, id],
  );
  return state!;
}

/** Adds or removes the profile's like or collection; repeated calls have no further effect. */
export async function setInteraction(
  rows: Queries,
  profileId: string,
  { interaction, type, id }: Target,
  active: boolean,
): Promise<void> {
  await rows.query(
    active
      ? `insert into work_interactions (profile_id, interaction_type, target_type, target_id)
          values ($1, $2, $3, $4) on conflict do nothing`
      : `delete from work_interactions
          where profile_id = $1 and interaction_type = $2 and target_type = $3 and target_id = $4`,
    [profileId, interaction, type, id],
  );
}
