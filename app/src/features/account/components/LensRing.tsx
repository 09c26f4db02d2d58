/*
 * Draws a still picture of a lens ring as SVG. The paths for the marks and the grip are computed
 * once when the module loads, and rendering just places them. All positions are polar, around a
 * centre at the origin on the right edge of the view box.
 */
import './LensRing.css'

/**
 * Zero degrees points left and positive angles go up, since y grows downwards in SVG. A radius of
 * 100 at 30 degrees gives "-86.6 -50.0".
 */
const turn = (radius: number, degrees: number) => {
  const angle = (degrees * Math.PI) / 180
  return `${(-radius * Math.cos(angle)).toFixed(1)} ${(-radius * Math.sin(angle)).toFixed(1)}`
}
const line = (from: number, to: number, degrees: number) => `M${turn(from, degrees)}L${turn(to, degrees)}`
/**
 * The last value is `first + (count - 1) * step`. For the marks that is -52 + 130 × 0.8 = 52, so
 * they spread evenly to both sides of zero.
 */
const range = (count: number, first: number, step: number) =>
  Array.from({ length: count }, (_, index) => first + index * step)

/**
 * Every fifth mark, starting with the first, is 24 units long (634 to 610), and the others are 12
 * (634 to 622).
 */
const marks = range(131, -52, 0.8)
  .map((degrees, index) => line(634, index % 5 ? 622 : 610, degrees))
  .join('')
const grip = range(119, -94.4, 1.6)
  .map((degrees) => line(508, 402, degrees))
  .join('')
/**
 * The '2' sits at 0 degrees, level with the fixed "witness" line.
 */
const distances: [text: string, degrees: number][] = [
  ['∞', -27],
  ['10', -20.5],
  ['5', -14.5],
  ['3', -7.5],
  ['2', 0],
  ['1.5', 6],
  ['1.2', 11],
  ['1', 16],
  ['0.8', 22],
  ['0.6', 29],
]

/** The focus ring of a lens, beside the forms of accounts in wide windows. */
export function LensRing() {
  return (
    <svg
      className="lens-ring"
      viewBox="-720 -450 720 900"
      preserveAspectRatio="xMaxYMid slice"
      aria-hidden="true"
    >
      <circle r="640" className="face" />
      <circle r="528" className="edge" />
      <path d={marks} className="marks" />
      {distances.map(([text, degrees]) => (
        <text key={text} transform={`translate(${turn(574, degrees)}) rotate(${degrees})`} dy=".35em">
          {text}
        </text>
      ))}
      <circle r="382" className="edge glass" />
      <path d={grip} className="grip" />
      <path d="M-698 0H-644" className="witness" />
    </svg>
  )
}
