import type { ComponentProps } from 'react';
import { Text } from './Text';
import { useAnnounceForAccessibility } from './useAnnounceForAccessibility';

interface LiveTextProps extends Omit<ComponentProps<typeof Text>, 'children'> {
  children: string | undefined;
}

/** Says how far something has come. Whoever doesn't see it change hears it. */
export function LiveText({ children, ...props }: LiveTextProps) {
  useAnnounceForAccessibility(children);
  return (
    <Text role="status" {...props}>
      {children}
    </Text>
  );
}
