import { perWorld } from '../world/perWorld';

/** JSON documents in a world's public storage, by URL. They replace those of the sample data. */
export const publishedDocuments = perWorld(() => new Map<string, unknown>());
