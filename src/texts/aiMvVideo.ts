/*
 * Joins the texts of the separate modules into one flat group, so that readers find a text by its
 * key without knowing its module.
 */
import { beats } from './aiMvVideo/beats';
import { characters } from './aiMvVideo/characters';
import { clips } from './aiMvVideo/clips';
import { common } from './aiMvVideo/common';
import { direction } from './aiMvVideo/direction';
import { editor } from './aiMvVideo/editor';
import { materials } from './aiMvVideo/materials';
import { mvTypes } from './aiMvVideo/mvTypes';
import { projects } from './aiMvVideo/projects';
import { scenes } from './aiMvVideo/scenes';
import { scripts } from './aiMvVideo/scripts';
import { shotVersions } from './aiMvVideo/shotVersions';
import { simpleMv } from './aiMvVideo/simpleMv';
import { song } from './aiMvVideo/song';
import { songAnalysis } from './aiMvVideo/songAnalysis';
import { storyboards } from './aiMvVideo/storyboards';
import { subtitles } from './aiMvVideo/subtitles';
import type { TextGroup } from './dictionary';

/**
 * Keys must be unique across the modules: of two equal ones the later spread wins, so `song` would
 * replace a text of `common`. `satisfies` checks the group but keeps its exact keys in the type.
 */
export const aiMvVideo = {
  ...projects,
  ...simpleMv,
  ...common,
  ...song,
  ...songAnalysis,
  ...direction,
  ...mvTypes,
  ...scripts,
  ...characters,
  ...beats,
  ...scenes,
  ...storyboards,
  ...shotVersions,
  ...clips,
  ...materials,
  ...editor,
  ...subtitles,
} satisfies TextGroup;
