import type { FrameLine } from '@/data/framelines'

const dashes = { solid: undefined, dashed: '5 3', dotted: '2 2' }

/** A line in its own colour, on the dark of a picture. */
export const LineMark = ({
  color,
  lineStyle = 'solid',
}: { color: string } & Pick<FrameLine, 'lineStyle'>) => (
  <svg className="line-mark" viewBox="0 0 26 14" aria-hidden="true">
    <rect width="26" height="14" rx="3" fill="#333" />
    <path d="M4 7h18" stroke={color} strokeDasharray={dashes[lineStyle]} />
  </svg>
)
