export interface PhotoLibrary {
  save(path: string, kind: 'photo' | 'video'): Promise<void>;
}
