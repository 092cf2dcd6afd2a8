import { perWorld } from '../world/perWorld';

/** JSON documents of a world's public storage, by address; they go before those of the sample. */
export const publishedDocuments = perWorld(() => new Map<string, unknown>());
