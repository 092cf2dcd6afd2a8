import { perWorld } from '../world/perWorld';

/** JSON documents in a world's public storage, by URL. They take precedence over the sample documents. */
export const publishedDocuments = perWorld(() => new Map<string, unknown>());
