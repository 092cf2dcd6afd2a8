export const MediaType = { PICTURE: 1, VIDEO: 2 } as const;

/** The picture or video that the user has pressed in a record. */
export interface PressedMedia {
  /** True if the paid cloud storage has expired: the press then offers to renew it. */
  readonly isDisplayPay: boolean | undefined;
  /** Rotation of the picture in degrees. */
  readonly transform: number;
  /** Only `type` is used at present. The viewers read the rest from the records. */
  readonly viewerParams: {
    readonly viewerUrl: string;
    readonly type: (typeof MediaType)[keyof typeof MediaType];
    readonly keyDisplayName: string;
    readonly time: string;
  };
}
