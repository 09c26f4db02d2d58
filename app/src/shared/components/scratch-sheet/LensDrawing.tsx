/*
 * Draws a lens as SVG shapes in one coordinate space: the front around (50, 50) and the mount
 * around (150, 50). `place` turns angles into points for both the ticks and the wedges. The caller
 * has to supply the surrounding `svg`, as only its contents are returned.
 */
import { mountFaceOf } from '@/data/owned-gear'

/**
 * Angles are in degrees from the right and run clockwise, because y grows downwards in SVG: -90 is
 * the top. With radius 45, angle 0 gives 95.00 and 50.00, as text with two decimals.
 */
const place = (angle: number, radius: number, x = 50, y = 50) => {
  const turn = (angle * Math.PI) / 180
  return [x + radius * Math.cos(turn), y + radius * Math.sin(turn)].map((value) => value.toFixed(2))
}

function TickRing() {
  return Array.from({ length: 36 }, (_, index) => {
    // One tick every 10 degrees: the strong ones lie 90 degrees apart, the middle ones 30. All end
    // at radius 45, so a smaller inner radius means a longer tick.
    const isStrong = index % 9 === 0
    const isMiddle = index % 3 === 0
    const [x1, y1] = place(index * 10, isStrong ? 38 : isMiddle ? 41 : 42.5)
    const [x2, y2] = place(index * 10, 45)
    return (
      <line
        key={`${x2},${y2}`}
        {...{ x1, y1, x2, y2 }}
        strokeWidth={isStrong ? 0.7 : 0.4}
        opacity={isMiddle ? 1 : 0.5}
      />
    )
  })
}

const OrientationMarks = () => (
  <g className="words">
    <polygon className="up" points="50,1 47.5,5.5 52.5,5.5" />
    <text x="50" y="9" textAnchor="middle">
      UP
    </text>
    <text x="50" y="98" textAnchor="middle">
      DOWN
    </text>
    <text x="2" y="51">
      L
    </text>
    <text x="98" y="51" textAnchor="end">
      R
    </text>
  </g>
)

/** One flange of the bayonet. */
function Wedge({ angle }: { angle: number }) {
  // Six degrees to each side make a wedge 12 degrees wide, and its outer corners lie on the
  // mount's circle of radius 42.
  const [inner, outer, half] = [30, 42, 6]
  const corners = [
    place(angle - half, inner, 150),
    place(angle - half, outer, 150),
    place(angle + half, outer, 150),
    place(angle + half, inner, 150),
  ]
  return <polygon points={corners.map((corner) => corner.join()).join(' ')} strokeWidth="0.6" />
}

/** The mount from behind; its opening is drawn at one unit for a millimetre. */
function MountFace({ mount }: { mount: string }) {
  // An unknown mount still gets a face: an opening of radius 25 and no wedges.
  const { throat, lugs } = mountFaceOf(mount) ?? { throat: 50, lugs: 0 }
  // Four wedges sit on the diagonals, at 45, 135, 225 and 315 degrees; other counts start at the
  // top, so three sit at -90, 30 and 150.
  const first = lugs === 4 ? 45 : -90
  return (
    <>
      <circle cx="150" cy="50" r="42" strokeWidth="1.5" />
      <circle cx="150" cy="50" r={throat / 2} strokeWidth="0.8" />
      <circle cx="150" cy="50" r="18" strokeWidth="0.4" opacity="0.3" />
      {Array.from({ length: lugs }, (_, index) => first + (index * 360) / lugs).map((angle) => (
        <Wedge key={angle} angle={angle} />
      ))}
      {mount && (
        <text className="words" x="150" y="51.5" textAnchor="middle">
          {mount}
        </text>
      )}
    </>
  )
}

/** A lens from the front and, beside it, from behind. */
export const LensDrawing = ({ mount }: { mount: string }) => (
  <>
    <circle cx="50" cy="50" r="45" strokeWidth="1.5" />
    <circle cx="50" cy="50" r="32" strokeWidth="0.4" opacity="0.4" />
    <circle cx="50" cy="50" r="18" strokeWidth="0.4" opacity="0.3" />
    <circle className="dot" cx="50" cy="50" r="1.5" />
    <TickRing />
    <OrientationMarks />
    <MountFace mount={mount} />
    <text className="words back" x="150" y="98" textAnchor="middle">
      BACK
    </text>
  </>
)
