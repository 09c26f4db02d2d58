/*
 * Offers blank condition sheets for a project's gear as PDF, with one button for lenses and one
 * for filters and monitors. scratchSheetsOf works out the sheets from the project's categories,
 * the records of owned gear and the devices; they are then split by diagram, and a press exports
 * one of the two sets. Both buttons share one export, so neither can be pressed while it runs.
 */
import { FileDown } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useProject } from '@/core/projects'
import { useRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useDevicesById } from '@/shared/hooks/device/useListedGear'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import { scratchSheetsOf } from './scratchSheetsOf'
import './ScratchSheetButtons.css'

/** Empty condition sheets for what is picked up: one for each lens, and for each filter or monitor. */
export function ScratchSheetButtons({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const devices = useDevicesById()
  const register = useRecords(ownedGear)
  const { progress, exportPdf } = useDocumentExport()
  // Remembers which button started the export, as progress is the same for both. It is not reset
  // afterwards, so a button is busy only if progress is set as well.
  const [making, setMaking] = useState<'lens' | 'monitor' | null>(null)
  const sheets = useMemo(
    () => scratchSheetsOf(project?.categories, register, devices),
    [project?.categories, register, devices],
  )
  const lenses = sheets.filter(({ diagram }) => diagram === 'lens')
  const monitors = sheets.filter(({ diagram }) => diagram === 'monitor')
  // Stands after the hooks because React needs them to run in the same order at every render.
  // Without any sheets the whole card is left out.
  if (!sheets.length) return null
  // Makes one of the two buttons from the shared state. With 4 lenses the label ends in (4); a
  // kind without sheets keeps its button, disabled, as long as the other kind has some.
  const button = (kind: 'lens' | 'monitor', items: typeof sheets, label: string) => {
    const isBusy = making === kind && progress !== null
    const print = () => {
      // Set before the export begins, so that the wait shows on the button that was pressed.
      setMaking(kind)
      void exportPdf(
        'scratchSheets',
        { mode: 'blank', items, rental: project?.name },
        paperFileName(project ?? {}, label),
      )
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
