/** A browser reads out whatever appears with the role "status". */
export const announceForAccessibility = (_text: string, _isHighPriority?: boolean) => undefined;
