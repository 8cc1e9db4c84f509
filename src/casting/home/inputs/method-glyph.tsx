import type { CastMethod } from '#signs/engine/casting-request.ts';

/** On a grid of 24 by 24: a sundial, a brush, a needle, a rising sun, a coin, a cup, rods. */
const outlines: Readonly<Record<CastMethod, string>> = {
  time: 'M3.5 15.5a8.5 3.8 0 1 1 17 0a8.5 3.8 0 1 1-17 0M12 15.5V5.5L16.5 15.5',
  text: 'M12 2.8V12.4M14.3 12.4C15.4 15.2 13.4 18.6 12 21C10.6 18.6 8.6 15.2 9.7 12.4Z',
  dial: 'M4 12a8 8 0 1 1 16 0a8 8 0 1 1-16 0M12 6.8L13.9 12L12 17.2L10.1 12Z',
  daily: 'M3.5 18H20.5M7 18A5 5 0 0 1 17 18M12 6.5V9M6.2 9.6L7.8 11.2M17.8 9.6L16.2 11.2',
  coins: 'M4 12a8 8 0 1 1 16 0a8 8 0 1 1-16 0M9.6 9.6H14.4V14.4H9.6Z',
  observed:
    'M5.5 8H16L14.9 18A1.5 1.5 0 0 1 13.4 19.3H8.1A1.5 1.5 0 0 1 6.6 18Z' +
    'M16 10.5H17.3A2.2 2.2 0 0 1 17.3 14.9H15.6',
  numbers: 'M5 6.5H19M7.5 8.2V19M12 8.2V19M16.5 8.2V19',
};

/** The line drawing of a casting method, in the colour of the text around it. */
export function CastMethodGlyph({ method }: { readonly method: CastMethod }) {
  return (
    <svg
      width={24}
      height={24}
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth={1.5}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
    >
      <path d={outlines[method]} />
      {method === 'time' && (
        <circle cx={16.5} cy={15.5} r={1.2} fill="currentColor" stroke="none" />
      )}
    </svg>
  );
}
