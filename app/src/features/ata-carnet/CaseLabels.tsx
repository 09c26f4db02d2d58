import { useProject } from '@/core/projects'
import { unitsOf } from '@/data/carnet'
import { buildOwnedGearQrTarget } from '@/data/owned-gear'
import { labelOrigin } from '@/data/owned-gear/services/labelOrigin'
import { ownedIdOf } from '@/data/projects'
import { LabelDialog } from '@/shared/components/labels/LabelDialog'
import type { GearItem } from '@/types'
import type { CarnetPacking } from './useCarnetPacking'

interface CaseLabelsProps {
  projectId: string
  packing: CarnetPacking
  onClose: () => void
}

/** What stands on a project's cases: whose they are, and what lies in them. Own ones have their code too. */
export default function CaseLabels({ projectId, packing: { cases }, onClose }: CaseLabelsProps) {
  const production = useProject(projectId)?.name ?? ''
  return (
    <LabelDialog
      things={cases.map(({ row, contents }) => ({
        title: row.name ?? '',
        subtitle: production,
        url: buildOwnedGearQrTarget({ id: ownedIdOf(row as GearItem) ?? '' }, { origin: labelOrigin() })?.url,
        units: Array<string>(unitsOf(row)).fill(''),
        note: contents.map((inside) => `${unitsOf(inside)}× ${inside.name ?? ''}`).join(', '),
      }))}
      onClose={onClose}
    />
  )
}
