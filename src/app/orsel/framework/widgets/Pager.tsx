import { Slides } from '@components/Slides';
import { type ReactNode, useState } from 'react';

interface PagerProps {
  index: number;
  pages: readonly (() => ReactNode)[];
}

/**
 * Shows one of several pages, without swiping. Each page is mounted when it is first shown, and stays
 * mounted.
 */
export function Pager({ index, pages }: PagerProps) {
  const [opened, setOpened] = useState<readonly number[]>([index]);
  if (!opened.includes(index)) {
    setOpened([...opened, index]);
  }
  return (
    <Slides
      count={pages.length}
      index={index}
      offscreenPageLimit={pages.length}
      renderSlide={(position) => opened.includes(position) && pages[position]?.()}
    />
  );
}
