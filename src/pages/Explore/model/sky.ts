/*
 * Creates the random star sky and animates its light. Nodes and links are plain objects changed in
 * place; a link holds the same node objects as the list, so light set through a link shows on the
 * star. Selecting sets targets and timers, while `stepGlows` eases the visible glow towards them
 * frame by frame.
 */
import { clamp, randomAngle, randomBetween } from '@/lib/numbers';

/**
 * Each idx is also used to look up a concept name, so the name lists need this many entries.
 */
const CONCEPT_COUNT = 38;
const GOLDEN_ANGLE = Math.PI * (1 + Math.sqrt(5));
const NEAR_LINK = 0.65;
const FAR_LINK = 1.2;
const FAR_LINK_CHANCE = 0.08;
const TOUCHED_GLOW = 0.3;
const SELECTION_MS = 3000;

/** Classes of size and brightness. A random number below `chanceBelow` picks the first that fits. */
export const TIERS = {
  1: { chanceBelow: 0.42, radiusPx: 1.6, restingGlow: 0.08, tappedGlow: 0.5, neighborGlow: 0.42 },
  2: { chanceBelow: 0.71, radiusPx: 4, restingGlow: 0.12, tappedGlow: 0.72, neighborGlow: 0.6 },
  3: { chanceBelow: 0.89, radiusPx: 7.5, restingGlow: 0.18, tappedGlow: 1, neighborGlow: 0.85 },
  4: { chanceBelow: 1, radiusPx: 12.5, restingGlow: 0.25, tappedGlow: 1, neighborGlow: 0.85 },
};

export type Tier = keyof typeof TIERS;

export interface ConceptNode {
  idx: number;
  /** Inside the unit sphere. */
  ux: number;
  uy: number;
  uz: number;
  tier: Tier;
  /**
   * The brightness drawn now, which follows `glowTarget` gradually.
   */
  glow: number;
  glowTarget: number;
  phase: number;
  twinkleSpeed: number;
  /** Why it is lit, if it is. */
  litAs: 'tapped' | 'neighbor' | null;
}

export interface Link {
  /**
   * The node with the lower idx comes first.
   */
  ends: [ConceptNode, ConceptNode];
  glow: number;
}

export interface Sky {
  nodes: ConceptNode[];
  links: Link[];
}

/** On a jittered golden-angle spiral, which covers a sphere evenly. */
function createNode(idx: number): ConceptNode {
  // The jitter can push the cosine past 1: idx 0 with -0.3 gives about 1.016, for which Math.acos
  // would return NaN.
  const polarAngle = Math.acos(clamp(1 - (2 * (idx + randomBetween(-0.3, 0.3))) / CONCEPT_COUNT, -1, 1));
  const azimuth = GOLDEN_ANGLE * idx + randomBetween(-0.6, 0.6);
  const shell = randomBetween(0.55, 1);
  const draw = Math.random();
  // The limits are cumulative, giving chances of 42%, 29%, 18% and 11%. A draw of 0.8 misses 0.42
  // and 0.71 but is below 0.89, so it picks tier 3.
  const tier = ([1, 2, 3] as const).find((each) => draw < TIERS[each].chanceBelow) ?? 4;
  return {
    idx,
    ux: Math.sin(polarAngle) * Math.cos(azimuth) * shell,
    uy: Math.cos(polarAngle) * shell,
    uz: Math.sin(polarAngle) * Math.sin(azimuth) * shell,
    tier,
    glow: TIERS[tier].restingGlow,
    glowTarget: TIERS[tier].restingGlow,
    phase: randomAngle(),
    twinkleSpeed: randomBetween(0.3, 0.9),
    litAs: null,
  };
}

function shouldLink(a: ConceptNode, b: ConceptNode): boolean {
  const gap = Math.hypot(a.ux - b.ux, a.uy - b.uy, a.uz - b.uz);
  // Close pairs are always linked, and those from 0.65 up to 1.2 apart with a chance of 8%.
  return gap < NEAR_LINK || (gap < FAR_LINK && Math.random() < FAR_LINK_CHANCE);
}

export function createSky(): Sky {
  const nodes = Array.from({ length: CONCEPT_COUNT }, (_, idx) => createNode(idx));
  // Asking for a higher idx considers each pair once and never links a node to itself.
  const links = nodes.flatMap((a) =>
    nodes.filter((b) => b.idx > a.idx && shouldLink(a, b)).map<Link>((b) => ({ ends: [a, b], glow: 0 })),
  );
  return { nodes, links };
}

/** Advances by one frame. A pointer that is down brightens the whole sky. */
export function stepGlows({ nodes, links }: Sky, isTouched: boolean): void {
  for (const node of nodes) {
    // The resting glow is a floor, so a target of 0 still leaves the star faintly visible.
    const target = Math.max(node.glowTarget, isTouched ? TOUCHED_GLOW : 0, TIERS[node.tier].restingGlow);
    // Covers 8% of the gap per frame: a tier 4 star going from 0.25 to 1 reaches 0.31 first.
    node.glow += (target - node.glow) * 0.08;
    if (!node.litAs && !isTouched) node.glowTarget *= 0.95;
  }
  // Links have no target; they fade from 1 and drop below 0.2 after 40 frames.
  for (const link of links) link.glow *= 0.96;
}

export type Schedule = (delayMs: number, action: () => void) => void;

/** Lights the node and, one after the other, its links and neighbours; all go dark again by themselves. */
export function selectConceptNode({ links }: Sky, node: ConceptNode, after: Schedule): void {
  const darken = (star: ConceptNode) => Object.assign(star, { glowTarget: 0, litAs: null });
  node.glowTarget = TIERS[node.tier].tappedGlow;
  node.litAs = 'tapped';
  after(SELECTION_MS, () => darken(node));

  function lightLink(link: Link): void {
    // The other end, whichever side the selected node is on.
    const neighbor = link.ends[link.ends[0] === node ? 1 : 0];
    link.glow = 1;
    neighbor.glowTarget = TIERS[neighbor.tier].neighborGlow;
    // A neighbour that was itself tapped keeps that mark, and the timer below then leaves it for
    // its own timer to darken.
    neighbor.litAs ??= 'neighbor';
    after(randomBetween(1800, 2400), () => {
      link.glow = 0;
    });
    after(randomBetween(2000, 2600), () => {
      if (neighbor.litAs !== 'tapped') darken(neighbor);
    });
  }

  links
    .filter(({ ends }) => ends.includes(node))
    .forEach((link, turn) => {
      // Gives each link its own 80 ms slot: the first lights after 60 to 140 ms, the second after
      // 140 to 220.
      after(60 + 80 * (turn + Math.random()), () => lightLink(link));
    });
}
