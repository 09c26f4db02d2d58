/*
 * Offers two ways out when a scanned unit does not fit into its line any more. Adding writes
 * straight to the rental through addUnitToNote and can be undone, while swapping goes through the
 * actions of the open note. Both end with onDone, by which the caller takes the offer away.
 */
import { ArrowLeftRight, Plus } from 'lucide-react'
import { offerUndo } from '@/core/records'
import { addUnitToNote } from '@/core/rental'
import type { NoteRef, NoteRow } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, Menu } from '@/shared/components'
import { unitNameOf } from './noteIssues'
import type { NoteActions } from './useNoteActions'

export interface ScannedExtra {
  /**
   * The line that the unit would belong to; its units are the candidates for a swap.
   */
  row: NoteRow
  unitId: string
}

interface ExtraUnitProps extends ScannedExtra {
  rentalId: string
  noteRef: NoteRef
  actions: NoteActions
  onDone: () => void
}

/** A scanned unit is one too many for its line: it goes along as one more, or takes the place of another. */
export function ExtraUnit({ row, unitId, rentalId, noteRef, actions, onDone }: ExtraUnitProps) {
  const { t } = useTranslation()
  const add = () => {
    // The returned changes are kept because offerUndo needs them to take back exactly this step.
    const changes = addUnitToNote(rentalId, noteRef, { row, unitId })
    onDone()
    offerUndo(
      t('handover.extra.added', '{unit} is on the rental now, and costs as much as the others.', {
        unit: unitId,
      }),
      changes,
    )
  }
  return (
    <span className="line">
      {/* The lines of a project follow its gear list. */}
      {!row.item.linked_from_project && (
        <Button size="sm" icon={Plus} onClick={add}>
          {t('handover.extra.add', 'Add it')}
        </Button>
      )}
      <Menu
        align="start"
        heading={t('handover.extra.swapFor', 'Which one stays here?')}
        trigger={
          <Button size="sm" icon={ArrowLeftRight}>
            {t('handover.extra.swap', 'Swap')}
          </Button>
        }
        items={row.units.map((unit) => ({
          label: unitNameOf(row, unit, t) || (row.item.name ?? ''),
          onSelect: () => {
            // The unit picked in the menu is the one that stays here, so it is "from", and the
            // scanned one takes its place.
            actions.swapUnit(row, { from: unit.id, to: unitId })
            onDone()
          },
        }))}
      />
    </span>
  )
}
