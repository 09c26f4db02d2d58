import { CircleCheck, TriangleAlert } from 'lucide-react'
import type { Coverage } from '@/data/camera-optics'
import { useCoverageTexts } from './useCoverageTexts'

interface LensRowProps {
  name: string
  imageCircleMm: number
  coverage: Coverage
  isChosen: boolean
  choose: () => void
}

export function LensRow({ name, imageCircleMm, coverage, isChosen, choose }: LensRowProps) {
  const { mm, verdicts, difference } = useCoverageTexts()
  const covers = coverage.level === 'full'
  return (
    <li>
      <button type="button" aria-pressed={isChosen} onClick={choose}>
        {covers ? <CircleCheck className="covers" /> : <TriangleAlert className="nearly" />}
        <span className="name">{name}</span>
        <span className="circle">{mm(imageCircleMm)} mm</span>
        <span>{covers ? verdicts.full : difference(coverage)}</span>
      </button>
    </li>
  )
}
