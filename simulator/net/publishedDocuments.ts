import { perWorld } from '../world/perWorld';

/**
 * JSON documents in a world's public storage, by URL. A document replaces the sample document with the same
 * URL.
 */
export const publishedDocuments = perWorld(() => new Map<string, unknown>());
