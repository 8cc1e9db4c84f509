import { type RefObject, useId, useLayoutEffect, useState } from 'react';

/** What lies over a page is called by its title: gives the id of that. */
export function useHeadingLabel(box: RefObject<HTMLElement | null>): string | undefined {
  const id = useId();
  const [labelId, setLabelId] = useState<string>();
  useLayoutEffect(() => {
    const heading = box.current?.querySelector('h1, h2, [role="heading"]');
    if (heading && !heading.id) heading.id = id;
    setLabelId(heading?.id);
  }, [box, id]);
  return labelId;
}
