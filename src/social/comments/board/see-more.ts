import type { EpisodeMetadata } from '../../../catalog/episode-metadata';

export function seeMore(_episode: EpisodeMetadata) {}
