/** A browser reads out whatever appears with the role "status". */
export const readOut = (_text: string, _isAnswer?: boolean) => undefined;
