export const MediaType = { PICTURE: 1, VIDEO: 2 } as const;

/** What a record's row tells of a press on its picture. */
export interface PressedMedia {
  /** The paid storage has run out; the user is to read about that. */
  readonly isDisplayPay: boolean | undefined;
  /** By how many degrees the picture is turned. */
  readonly transform: number;
  readonly viewerParams: {
    readonly viewerUrl: string;
    readonly type: (typeof MediaType)[keyof typeof MediaType];
    readonly keyDisplayName: string;
    readonly time: string;
  };
}
