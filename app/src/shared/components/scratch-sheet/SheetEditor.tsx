/*
 * Lets a user fill in a condition sheet in a dialog and stores it as a new version. With neither a
 * parent nor an audit it makes a baseline; otherwise it starts from a draft that is submitted on
 * saving. Drawing, note list and scan picker share one form state: their callbacks edit its
 * values, which are then passed down again. Saving builds the version, adds it to the item along
 * with its parent and then starts keeping the scan.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { addConditionSheet, keepSheetScan } from '@/core/owned-gear/conditionSheets'
import {
  areaAt,
  createBaselineVersion,
  createDraftFrom,
  markerLayers,
  type SheetDiagram,
  sheetSizes,
  submitVersion,
} from '@/data/owned-gear'
import type { ScratchMarker, ScratchSheetVersion } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, FormDialog, InlineErrorMessage, SignatureUpload } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { generateId } from '@/shared/utils/generateId'
import { MarkList } from './MarkList'
import { ScanPicker } from './ScanPicker'
import { SheetDrawing } from './SheetDrawing'

interface SheetEditorProps {
  itemId: string
  name: string
  diagram: SheetDiagram
  mount: string
  uid: string
  /** What was accepted last: its marks stand on the new sheet. Without one this becomes the baseline. */
  baseline: ScratchSheetVersion | null
  /** A look at one end of a sub-rental, for which its renter signs. */
  audit?: { purpose: 'pickup_audit' | 'return_audit'; transactionId: string }
  onClose: () => void
}

interface Sheet {
  id: string
  markers: ScratchMarker[]
  /**
   * The renter's signature in an audit, the manager's otherwise.
   */
  signature: string | null
  /** Signature of the other side. */
  second: string | null
  scan: string | null
}

/** A new condition sheet: a press on the drawing marks what somebody has found there. */
export function SheetEditor({
  itemId,
  name,
  diagram,
  mount,
  uid,
  baseline,
  audit,
  onClose,
}: SheetEditorProps) {
  const { t } = useTranslation()
  // Held from the first render: if the prop changes while the dialog is open, the sheet is still
  // saved against the version whose marks it started from.
  const [parent] = useState(baseline)
  // An audit without an accepted sheet gets a draft too, with null as its parent. The audit is
  // spread last so that its purpose replaces 'maintenance'.
  const [draft] = useState(() =>
    parent || audit ? createDraftFrom(parent, { uid, purpose: 'maintenance', ...audit }) : null,
  )
  // One object for the life of the dialog, holding the starting values of the form. Its id is that
  // of the item, not of the sheet to be made.
  const [empty] = useState(
    (): Sheet => ({ id: itemId, markers: draft?.markers ?? [], signature: null, second: null, scan: null }),
  )
  const form = useDraft(empty, {
    name: 'conditionSheet',
    // A baseline has no draft and can be saved unsigned. With a draft, a missing signature gives a
    // message, which the summary of the dialog shows.
    check: ({ signature }) => ({
      signature:
        draft && !signature && t('scratchSheet.needsSignature', 'Sign the sheet: it says who has looked.'),
    }),
    save: (_, { markers, signature, second, scan }) => {
      // The same two fields change roles: in an audit the first is the renter's and the second the
      // manager's, otherwise the first is the manager's and the second goes to ac below.
      const signed = audit
        ? { renterSignature: signature, managerSignature: second }
        : { managerSignature: signature }
      // Signatures that the draft already has are kept. In an audit ac is left out, because second
      // is the manager's signature there and would otherwise be stored in two roles.
      const sheet = draft
        ? submitVersion(
            { ...draft, signatures: { ...draft.signatures, ...(!audit && { ac: second }) } },
            { markers, ...signed, mergedScanDataUrl: scan },
          )
        : createBaselineVersion({
            uid,
            markers,
            signatures: { manager: signature, ac: second },
            mergedScanDataUrl: scan,
          })
      addConditionSheet(itemId, sheet, parent)
      // Not awaited, so saving doesn't wait until the scan is kept.
      void keepSheetScan(itemId, sheet)
    },
  })
  const { markers, signature, second, scan } = form.values
  // Edits the values that form.set passes in, not the markers of this render, so an older closure
  // doesn't bring back an older list.
  const change = (edit: (markers: readonly ScratchMarker[]) => ScratchMarker[]) =>
    form.set((values) => ({ markers: edit(values.markers) }))
  const update = (id: string, fields: Partial<ScratchMarker>) =>
    change((all) => all.map((marker) => (marker.id === id ? { ...marker, ...fields } : marker)))
  // The part is derived from the position here and again on each move, so the two stay in step.
  // New marks go to the end because numbers come from the index: removing mark 2 of 3 turns the
  // third into number 2.
  const place = (x: number, y: number) =>
    change((all) => [
      ...all,
      {
        id: generateId(),
        x,
        y,
        part: areaAt(diagram, x, y),
        note: '',
        layer: draft ? markerLayers.found : markerLayers.baseline,
      },
    ])
  const remove = (id: string) => change((all) => all.filter((marker) => marker.id !== id))
  // For the button that adds a mark without a press on the drawing. A lens takes x = 50 instead of
  // half the width: on a drawing 200 wide, half would be 100, right on the border between front
  // and back.
  const { width, height } = sheetSizes[diagram]
  return (
    <FormDialog
      form={form}
      width={760}
      title={t('scratchSheet.title', 'Condition of {name}', { name })}
      description={t('scratchSheet.hint', 'Press where you see damage. Marks can be dragged.')}
      action={
        draft ? t('scratchSheet.submit', 'Submit sheet') : t('scratchSheet.saveBaseline', 'Save baseline')
      }
      summary={<InlineErrorMessage message={form.faults.signature || ''} />}
      onClose={onClose}
    >
      <SheetDrawing
        diagram={diagram}
        mount={mount}
        markers={markers}
        scan={scan}
        label={t('scratchSheet.drawing', 'Drawing with marks')}
        onPlace={place}
        onMove={(id, x, y) => update(id, { x, y, part: areaAt(diagram, x, y) })}
        onRemove={remove}
      />
      <MarkList markers={markers} onChangeNote={(id, note) => update(id, { note })} onRemove={remove} />
      <div className="sheet-tools">
        <Button size="sm" icon={Plus} onClick={() => place(diagram === 'lens' ? 50 : width / 2, height / 2)}>
          {t('scratchSheet.add', 'Add mark')}
        </Button>
        <ScanPicker diagram={diagram} scan={scan} onChange={(laid) => form.set({ scan: laid })} />
      </div>
      <SignatureUpload
        countsStrokes
        label={
          audit
            ? t('scratchSheet.renterSignature', 'Signature of the renter')
            : t('scratchSheet.signature', 'Signature of who looked')
        }
        signature={signature}
        onChangeSignature={(drawn) => form.set({ signature: drawn })}
      />
      <SignatureUpload
        countsStrokes
        label={
          audit
            ? t('scratchSheet.ownSignature', 'Your signature')
            : t('scratchSheet.secondSignature', 'Signature of the other side')
        }
        signature={second}
        onChangeSignature={(drawn) => form.set({ second: drawn })}
      />
    </FormDialog>
  )
}
