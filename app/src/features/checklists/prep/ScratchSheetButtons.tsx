import { FileDown } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useProject } from '@/core/projects'
import { useRecords } from '@/core/records'
import { lensMountOf } from '@/data/devices'
import { diagramTypeOf, libraryIdOf } from '@/data/owned-gear'
import { comingItems, ownedIdOf } from '@/data/projects'
import { ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { gearCategoryIn, useDevicesById } from '@/shared/hooks/device/useListedGear'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import './ScratchSheetButtons.css'

/** Empty condition sheets for what is picked up: one for each lens, and for each filter or monitor. */
export function ScratchSheetButtons({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const devices = useDevicesById()
  const register = useRecords(ownedGear)
  const gear = useMemo(() => new Map(register.map((item) => [item.id, item])), [register])
  const { progress, exportPdf } = useDocumentExport()
  const [making, setMaking] = useState<'lens' | 'monitor' | null>(null)
  const sheets = useMemo(
    () =>
      comingItems(project?.categories).flatMap((item) => {
        const own = gear.get(ownedIdOf(item) ?? '')
        const device = devices.get(libraryIdOf(item) ?? (own && libraryIdOf(own)) ?? '')
        // Own lenses that no library knows have a category of their own.
        const category = device?.category ?? (own ? gearCategoryIn(own, undefined) : '')
        const diagram = category === 'filters' ? 'monitor' : diagramTypeOf(category)
        if (!diagram) return []
        const sheet = { name: item.name, diagram, mount: (device && lensMountOf(device)) ?? '' }
        return Array.from({ length: Math.max(1, Math.floor(item.quantity) || 1) }, () => sheet)
      }),
    [project?.categories, devices, gear],
  )
  const lenses = sheets.filter(({ diagram }) => diagram === 'lens')
  const monitors = sheets.filter(({ diagram }) => diagram === 'monitor')
  if (!sheets.length) return null
  const button = (kind: 'lens' | 'monitor', items: typeof sheets, label: string) => {
    const isBusy = making === kind && progress !== null
    const print = () => {
      setMaking(kind)
      void exportPdf('scratchSheets', { mode: 'blank', items, rental: project?.name }, label)
    }
    return (
      <Button
        size="sm"
        icon={FileDown}
        busy={isBusy}
        disabled={!items.length || progress !== null}
        onClick={print}
      >
        {isBusy ? t('rental.scratchSheets.generating', 'Generating...') : `${label} (${items.length})`}
      </Button>
    )
  }
  return (
    <div className="ui-card scratch-sheets">
      {button('lens', lenses, t('rental.scratchSheets.lensButton', 'Lens Scratch Sheets'))}
      {button(
        'monitor',
        monitors,
        t('rental.scratchSheets.monitorButton', 'Filter & Monitor Scratch Sheets'),
      )}
    </div>
  )
}
