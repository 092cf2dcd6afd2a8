/** Not needed in a browser, which announces elements with the role "status". */
export const announceForAccessibility = (_text: string, _isHighPriority?: boolean) => undefined;
