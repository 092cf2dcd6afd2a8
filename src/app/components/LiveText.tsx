import type { ComponentProps } from 'react';
import { Text } from './Text';
import { useAnnounceForAccessibility } from './useAnnounceForAccessibility';

interface LiveTextProps extends Omit<ComponentProps<typeof Text>, 'children'> {
  children: string | undefined;
}

/** A status text. The screen reader announces each change. */
export function LiveText({ children, ...props }: LiveTextProps) {
  useAnnounceForAccessibility(children);
  return (
    <Text role="status" {...props}>
      {children}
    </Text>
  );
}
