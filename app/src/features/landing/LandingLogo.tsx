/** A camera with a battery, drawn in the color of the text. */
export function LandingLogo({ className = 'size-8' }: { className?: string }) {
  return (
    <svg
      className={className}
      viewBox="0 0 512 512"
      fill="none"
      stroke="currentColor"
      strokeWidth="22"
      strokeLinejoin="round"
      strokeLinecap="round"
      aria-hidden="true"
    >
      <path d="M170 152v-34a26 26 0 0 1 26-26h100a26 26 0 0 1 26 26v34" />
      <rect x="66" y="152" width="332" height="262" rx="44" />
      <circle cx="232" cy="283" r="84" />
      <path d="M246 226 198 292h32l-10 48 50-68h-34z" fill="currentColor" strokeWidth="8" />
      <path d="M398 222h42a10 10 0 0 1 10 10v102a10 10 0 0 1-10 10h-42M424 250v66" />
    </svg>
  )
}
