import { CircleCheck, TriangleAlert } from 'lucide-react'
import { memo } from 'react'
import type { CoverageSetup } from './coverageSetup'
import { useCoverageTexts } from './useCoverageTexts'

interface LensRowProps {
  name: string
  imageCircleMm: number
  /** How much the lens's circle lacks, in millimetres; 0 for a lens that covers. */
  shortMm: number
  isChosen: boolean
  change: (fields: Partial<CoverageSetup>) => void
}

/** Most rows stay as they are while the size of the sensor changes. */
export const LensRow = memo(function LensRow({
  name,
  imageCircleMm,
  shortMm,
  isChosen,
  change,
}: LensRowProps) {
  const { mm, verdicts, difference } = useCoverageTexts()
  return (
    <li>
      <button type="button" aria-pressed={isChosen} onClick={() => change({ lens: name, imageCircleMm })}>
        {shortMm ? <TriangleAlert className="nearly" /> : <CircleCheck className="covers" />}
        <span className="name">{name}</span>
        <span className="circle">{mm(imageCircleMm)} mm</span>
        <span>{shortMm ? difference(-shortMm) : verdicts.full}</span>
      </button>
    </li>
  )
})
