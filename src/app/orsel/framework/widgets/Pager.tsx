import { Slides } from '@components/Slides';
import { type ReactNode, useState } from 'react';

interface PagerProps {
  /** The place of the page on show. */
  index: number;
  pages: readonly (() => ReactNode)[];
}

/** Pages side by side that only their owner turns. Each is drawn once it has been turned to. */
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
      renderSlide={(place) => opened.includes(place) && pages[place]?.()}
    />
  );
}
