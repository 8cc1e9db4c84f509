/** The Sun on the horizon, with the last rays above it. */
export const TwilightIcon = () => (
  <svg
    width={72}
    height={72}
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth={1}
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden="true"
  >
    <path d="M7.500 16.500a4.500 4.500 0 0 1 9 0M2.500 16.500h19M6 19.500h12M12 8.500V5.500M5.600 10.100 3.500 8M18.400 10.100 20.500 8" />
  </svg>
);
