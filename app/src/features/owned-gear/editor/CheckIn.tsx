/*
 * Shows the condition baseline of one item and starts what can be done with it: marking damage,
 * comparing sheets, printing a blank one or archiving for a new beginning. The item's stored sheet
 * versions decide what is offered, and a submitted one blocks new marks. Archiving goes through a
 * question and then through updateOwnedGear, with an undo. The editor and the comparison share one
 * state, so they can't both be open.
 */
import { Archive, Columns2, Crosshair, Printer } from 'lucide-react'
import { useState } from 'react'
import { updateOwnedGear } from '@/core/owned-gear'
import { offerUndo } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { lensMountOf } from '@/data/devices'
import {
  archiveCondition,
  diagramTypeOf,
  findBaseline,
  migrateLegacyScratchSheetState,
  ownedGearTitle,
  serialsOf,
} from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog } from '@/shared/components'
import { SheetComparison } from '@/shared/components/scratch-sheet/SheetComparison'
import { SheetEditor } from '@/shared/components/scratch-sheet/SheetEditor'
import { useDevicesById } from '@/shared/hooks/device/useListedGear'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { formatDate } from '@/shared/utils/dates'
import { underscored } from '@/shared/utils/io/fileName'

/** The sheet on which lenses and monitors have their scratches: what both sides accepted last, and a new beginning. */
export function CheckIn({ item, category }: { item: OwnedGearItem; category: string }) {
  const { t, tPlural } = useTranslation()
  const uid = useCurrentUid()
  const [isAsked, setIsAsked] = useState(false)
  const { progress, exportPdf } = useDocumentExport()
  const [open, setOpen] = useState<'editor' | 'comparison' | null>(null)
  const device = useDevicesById().get(item.device_library_item_id ?? '')
  const diagram = diagramTypeOf(category)
  const stored = item.scratch_sheet_versions ?? []
  // Items without a baseline among their versions fall back to what can be migrated from the older
  // scratch sheet state. If that gives nothing either, the text says that there is no baseline
  // yet.
  const baseline = findBaseline(item) ?? migrateLegacyScratchSheetState(item)
  // One submitted sheet is enough. Until it is decided, marking is disabled and the comparison
  // button asks for a review instead.
  const isPending = stored.some(({ status }) => status === 'submitted')
  // Serves as a switch as well as a text: undefined leaves the buttons enabled, a reason disables
  // them. Marking and archiving need the user's id, while comparing and printing don't.
  const needsUid = uid
    ? undefined
    : t('ownedGear.checkIn.signIn', 'Sign in first: a baseline says whose it is.')
  // The question closes first, so it also goes away when there is no user and nothing is written.
  const archive = () => {
    setIsAsked(false)
    if (!uid) return
    // Inside the callback, stored is the item handed over by updateOwnedGear and hides the list of
    // sheet versions of the same name outside. The archive is therefore built from that item and
    // not from the rendered one.
    const changes = updateOwnedGear([item.id], (stored) => ({
      ...stored,
      ...archiveCondition(stored, { uid, category }),
    }))
    offerUndo(t('ownedGear.checkIn.done', 'New baseline, without marks'), changes)
  }
  // Props that the editor and the comparison have in common. Without a device, or without a mount
  // on it, the mount is an empty text.
  const sheet = {
    itemId: item.id,
    name: ownedGearTitle(item, device),
    mount: (device && lensMountOf(device)) ?? '',
    onClose: () => setOpen(null),
  }
  // Kept apart from the shared props because the comparison and the blank print take these
  // numbers, but the editor doesn't.
  const numbers = { serialNumber: serialsOf(item).join(', '), assetTag: item.asset_tag }
  const printBlank = async () => {
    if (!diagram) return
    // Picks just the name and the mount, which keeps the onClose callback and the item's id out of
    // the exported data. If no usable name remains, the file is called Blank_Condition_Gear.
    const { name, mount } = sheet
    const blank = { name, mount, diagram, ...numbers }
    await exportPdf(
      'scratchSheets',
      { mode: 'blank', items: [blank] },
      `Blank_Condition_${underscored(name) || 'Gear'}`,
    )
  }
  // The editor is rendered only with a diagram and a signed-in user, the comparison with a diagram
  // alone. Uid may therefore be missing in the comparison.
  return (
    <div className="check-in">
      <p>
        <b>{t('ownedGear.checkIn.title', 'Condition check-in')}</b>
        <br />
        <span className="secondary">
          {baseline
            ? tPlural(
                'ownedGear.checkIn.baseline',
                baseline.markers.length,
                { one: 'Baseline of {date}: {count} mark', other: 'Baseline of {date}: {count} marks' },
                { date: formatDate(baseline.createdAt) },
              )
            : t('ownedGear.checkIn.none', 'No baseline yet')}
        </span>
      </p>
      <Button
        size="sm"
        icon={Crosshair}
        disabledReason={
          needsUid ??
          (isPending ? t('ownedGear.checkIn.pending', 'Approve or reject the last sheet first.') : undefined)
        }
        onClick={() => setOpen('editor')}
      >
        {t('ownedGear.checkIn.mark', 'Mark damage')}
      </Button>
      {stored.length > 0 && (
        <Button size="sm" icon={Columns2} onClick={() => setOpen('comparison')}>
          {isPending
            ? t('ownedGear.checkIn.review', 'Review sheet')
            : t('ownedGear.checkIn.compare', 'Compare sheets')}
        </Button>
      )}
      <Button size="sm" icon={Printer} busy={progress !== null} onClick={() => void printBlank()}>
        {t('ownedGear.checkIn.blank', 'Print Blank Sheet')}
      </Button>
      <Button size="sm" icon={Archive} disabledReason={needsUid} onClick={() => setIsAsked(true)}>
        {t('ownedGear.checkIn.reset', 'Archive & Reset')}
      </Button>
      <ConfirmDialog
        isOpen={isAsked}
        title={t('ownedGear.checkIn.ask', 'Start a new baseline?')}
        message={t(
          'ownedGear.checkIn.text',
          'The sheet begins without marks and the condition becomes Mint. Earlier sheets stay as history.',
        )}
        confirmText={t('ownedGear.checkIn.reset', 'Archive & Reset')}
        onCancel={() => setIsAsked(false)}
        onConfirm={archive}
      />
      {diagram && uid && open === 'editor' && (
        <SheetEditor {...sheet} diagram={diagram} uid={uid} baseline={baseline} />
      )}
      {diagram && open === 'comparison' && (
        <SheetComparison {...sheet} {...numbers} diagram={diagram} uid={uid} versions={stored} />
      )}
    </div>
  )
}
