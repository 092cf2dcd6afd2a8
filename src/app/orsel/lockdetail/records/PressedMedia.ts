export const MediaType = { PICTURE: 1, VIDEO: 2 } as const;

/** Describes the picture or video that the user has pressed. */
export interface PressedMedia {
  /** True if the paid cloud storage has expired. The user then gets an explanation instead of the picture. */
  readonly isDisplayPay: boolean | undefined;
  /** Rotation of the picture in degrees. */
  readonly transform: number;
  /** Only `type` is used at present. The viewers read the rest from the records. */
  readonly viewerParams: {
    readonly viewerUrl: string;
    readonly type: (typeof MediaType)[keyof typeof MediaType];
    /** The record's name. */
    readonly keyDisplayName: string;
    readonly time: string;
  };
}
