/** The mark: a lens ring with its witness mark. */
export function Brand({ size }: { size: number }) {
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" aria-hidden="true">
      <circle cx="11" cy="13" r="7.8" fill="none" stroke="rgb(var(--v2-brand-text))" strokeWidth="4.4" />
      <circle cx="18" cy="6" r="5.6" fill="rgb(var(--v2-surface-base))" />
      <circle cx="18" cy="6" r="3.8" fill="rgb(var(--v2-now))" />
    </svg>
  )
}
