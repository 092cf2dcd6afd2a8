export const MediaType = { PICTURE: 1, VIDEO: 2 } as const;

export interface PressedMedia {
  /** True if the paid cloud storage has expired. */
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
