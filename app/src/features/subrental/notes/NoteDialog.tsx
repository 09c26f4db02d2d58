/*
 * Puts a delivery or return note on screen and runs it from the first tick to the finalized paper.
 * buildNoteSheet derives one sheet from the rental, the chosen note and the gear, and the count,
 * the hurdles, the words and the PDF are all read from it. Ticks, scans and signatures go out
 * through the actions, change the stored rental and come back as a new sheet. Only what is open on
 * screen is kept in state: the chosen note, one question, a condition sheet and the damage found
 * on closing.
 */
import { FileDown, Lock, LockOpen, Trash2 } from 'lucide-react'
import { useMemo, useState } from 'react'
import type { FoundDamage } from '@/core/owned-gear/returns'
import { useRecords } from '@/core/records'
import { deletePartialNote, reopenNote, returnIdOf } from '@/core/rental'
import { ownedGear as gearKind } from '@/data/records/ownedGear'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import {
  buildNoteSheet,
  countNote,
  diffItemsById,
  groupItemsByCategory,
  type NoteKind,
  serialsAtOthers,
} from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, Dialog, GroupHeader, ProgressBar, TextArea } from '@/shared/components'
import { GearConditionDialog } from '@/shared/components/GearConditionDialog'
import { nameOfSubrental } from '../words'
import { ConditionAudit, type OpenSheet } from './ConditionAudit'
import { ExtraUnit } from './ExtraUnit'
import { NoteBar } from './NoteBar'
import { NotedLaterNotice } from './NotedLaterNotice'
import { NoteRowLine, type RowChange } from './NoteRowLine'
import { NoteScans } from './NoteScans'
import { NoteSignatures } from './NoteSignatures'
import { PartialNoteDialog, unitsLeft } from './PartialNoteDialog'
import { RemovedItemRow } from './RemovedItemRow'
import { ScanField } from './ScanField'
import { useCloseNote } from './useCloseNote'
import { useCountWords } from './useCountWords'
import { useHurdles } from './useHurdles'
import { useNoteActions } from './useNoteActions'
import { useNotePaper } from './useNotePaper'
import { useNoteScan } from './useNoteScan'
import { useScanRowSpotlight } from './useScanRowSpotlight'
import './NoteDialog.css'

interface NoteDialogProps {
  rental: RentalTransaction
  kind: NoteKind
  /** The partial note that is shown first. */
  noteId?: string | undefined
  /** Opens the form of the rental above the note. */
  onEditItems: () => void
  /** While something is open above it, a scanner fills that. */
  isCovered: boolean
  onClose: () => void
}

/**
 * One value for all questions, so two of them can't be open at once. "add" opens the form for a
 * partial note, the other three a confirmation, and null means that nothing is asked.
 */
type Question = 'finalize' | 'reopen' | 'delete' | 'add' | null

/** Gear goes out, or comes back: what is ticked, broken and signed, on as many phones as help. */
export default function NoteDialog({
  rental,
  kind,
  noteId: first,
  onEditItems,
  isCovered,
  onClose,
}: NoteDialogProps) {
  const { t } = useTranslation()
  const ownedGear = useRecords(gearKind)
  // Looked up by id while the sheet is built. The memo keeps the same map until the gear changes;
  // a new one on each render would build the sheet anew each time.
  const gear = useMemo(() => new Map(ownedGear.map((item) => [item.id, item])), [ownedGear])
  // The passed note counts only at the start. Later the choice belongs to the note bar and to the
  // form that adds a note.
  const [chosen, setChosen] = useState(first)
  const [question, setQuestion] = useState<Question>(null)
  // The condition sheet that a line has asked for; null closes it.
  const [openSheet, setOpenSheet] = useState<OpenSheet | null>(null)
  /** Own gear whose condition is asked for. */
  const [found, setFound] = useState<readonly FoundDamage[]>([])
  // Only the partial notes. The main note is not among them and is meant wherever noteId is
  // undefined.
  const notes = (kind === 'delivery' ? rental.deliveryNotes : rental.returnNotes) ?? []
  // Another phone may have deleted the chosen note.
  const noteId = notes.some(({ id }) => id === chosen) ? chosen : undefined
  // All rentals are needed, not just this one, to find the serials that are with other customers.
  const rentals = useRecords(rentalTransactions)
  // Everything below reads this one sheet, so the list, the count and the paper agree. It depends
  // on all rentals, which means that a change to another one can alter the hurdles here.
  const sheet = useMemo(
    () => buildNoteSheet(rental, { kind, noteId }, gear, serialsAtOthers(rental, rentals)),
    [rental, kind, noteId, gear, rentals],
  )
  // Bound to the note that is shown. After a switch the ticks go to the newly chosen one.
  const actions = useNoteActions(rental.id, kind, noteId)
  // The scanner listens only while nothing lies above the note. A code read during a question or
  // while a condition sheet is open would otherwise tick units behind it. "extra" is set when a
  // scanned unit is one too many, and "forget" drops it again.
  const { last, message, extra, forget, handleCode } = useNoteScan({
    sheet,
    ownedGear,
    actions,
    isActive: !question && !openSheet && !found.length && !isCovered,
  })
  // Leads the eye to the line of the last scan. The flashed id is compared with the key of a row,
  // which NoteRowLine also writes into data-scan-row.
  const { containerRef, flashRowId } = useScanRowSpotlight(last)
  const { isMaking, make } = useNotePaper(rental, { kind, noteId }, sheet)
  const closeNow = useCloseNote(rental, { kind, noteId })
  /** Nothing is left to do in a finalized note, but to say in which condition gear came back. */
  const finalize = () => {
    // The note is closed first, and what came out broken is asked for afterwards. An empty list
    // closes the dialog at once; otherwise the condition dialog opens, and leaving that closes
    // this one, too.
    const broken = closeNow()
    if (broken.length) setFound(broken)
    else onClose()
  }
  // Both numbers drive the side panel and the finalize button. With a total of 0 there is nothing
  // to finalize, and the progress bar shows 0 instead of dividing by zero.
  const { total, checked } = countNote(sheet)
  const { isClosed, note } = sheet
  const isDelivery = kind === 'delivery'
  // Has to come before useCountWords, which needs the lines that are still with others.
  const { hurdleOf, linesAtOthers } = useHurdles(rental, sheet, kind)
  // The items as they were when the rental was confirmed. Rentals without that snapshot show no
  // changes.
  const { itemsSnapshotAtConfirmed: agreed } = rental
  // Changes are marked only on the main note while it is open. A partial note holds just some of
  // the lines, so the rest would look removed, and a finalized note no longer follows the rental.
  const isCompared = !!agreed && !noteId && !isClosed
  // Two empty lists stand in when nothing is compared, so the diff finds nothing and the code
  // below needs no case of its own.
  const { added, modified, removed } = diffItemsById(isCompared ? agreed : [], isCompared ? rental.items : [])
  // Removed lines are missing here, because they have no row in the sheet: they are listed on
  // their own below the groups.
  const changes = new Map<string, RowChange>([
    ...added.map(({ id }) => [id, 'added'] as const),
    ...modified.map(({ id }) => [id, 'modified'] as const),
  ])
  // Another note needs three things: the final return is still open, an additional delivery
  // follows a finalized first one, and some line has units left. Units left of 0, 0 and 2 are
  // enough, 0 and 0 are not. Once the final return is finalized, neither kind can be added.
  const canAdd =
    !rental.returnNote?.finalizedAt &&
    (!isDelivery || !!rental.deliveryNote?.finalizedAt) &&
    [...unitsLeft(rental, kind).values()].some((units) => units > 0)
  // Each row is wrapped because the grouping wants the category beside it, not inside its item.
  // Lines without a category come together under the given label, and a heading is shown only if
  // there is more than one group.
  const groups = groupItemsByCategory(
    sheet.offered.map((row) => ({ row, categoryId: row.item.categoryId })),
    sheet.rental.categories,
    { uncategorizedLabel: t('subrentals.form.uncategorized', 'Uncategorized') },
  )
  const finalizeText = isDelivery
    ? t('handover.finalizeDelivery', 'Finalize delivery')
    : t('handover.finalizeReturn', 'Finalize return')
  // The open ends appear twice, as the summary of the dialog and as the text of the question
  // before finalizing.
  const { issues, openEnds, countedAnyway } = useCountWords(sheet, kind, linesAtOthers)
  /** Whoever ticks some units may have forgotten the others, or not found them. */
  const isHalfTicked = checked > 0 && checked < total
  // Returns a handler instead of acting, so it can be passed to a button as it is.
  const ask = (next: Question) => () => setQuestion(next)
  const done = () => setQuestion(null)
  return (
    <Dialog
      isOpen
      savesAtOnce
      keepsKeyboardClosed
      width={1040}
      title={
        isDelivery
          ? t('subrentals.document.deliveryNote', 'Delivery note')
          : t('subrentals.document.returnNote', 'Return note')
      }
      description={[nameOfSubrental(t, rental), rental.renter_name && rental.name].filter(Boolean).join(', ')}
      onClose={onClose}
      summary={!isClosed && total > 0 && openEnds}
      actions={
        <>
          {noteId && !isClosed && (
            <Button icon={Trash2} onClick={ask('delete')}>
              {t('handover.delete', 'Delete note')}
            </Button>
          )}
          {isClosed && (
            <Button icon={FileDown} busy={isMaking} onClick={() => void make()}>
              PDF
            </Button>
          )}
          {isClosed ? (
            // Becomes the button that finalizes, which then has the focus: without it, Escape would close the page behind.
            <Button icon={LockOpen} disabledReason={undefined} onClick={ask('reopen')}>
              {t('handover.reopen', 'Reopen')}
            </Button>
          ) : (
            <Button
              variant="primary"
              icon={Lock}
              disabledReason={total ? undefined : t('handover.empty', 'This rental has no lines yet.')}
              onClick={() => (isHalfTicked ? setQuestion('finalize') : finalize())}
            >
              {finalizeText}
            </Button>
          )}
        </>
      }
    >
      <div className="handover-note">
        <div className="list">
          <NoteBar
            {...{ rental, kind, noteId }}
            onChoose={setChosen}
            onAdd={canAdd ? ask('add') : undefined}
            onEditItems={isClosed ? undefined : onEditItems}
          />
          <NotedLaterNotice sheet={sheet} onReopen={ask('reopen')} />
          {!isClosed && total > 0 && (
            <ScanField message={message} onCode={handleCode}>
              {extra && (
                <ExtraUnit
                  {...extra}
                  rentalId={rental.id}
                  noteRef={{ kind, noteId }}
                  actions={actions}
                  onDone={forget}
                />
              )}
            </ScanField>
          )}
          <div ref={containerRef} className="ui-card rows">
            {groups.map((group) => (
              <section key={group.id ?? ''} aria-label={group.name}>
                {groups.length > 1 && <GroupHeader name={group.name} />}
                <ul>
                  {group.items.map(({ row }) => (
                    <NoteRowLine
                      key={row.item.id}
                      row={row}
                      isClosed={isClosed}
                      isLit={flashRowId === row.key}
                      change={changes.get(row.item.id)}
                      hurdle={hurdleOf(row)}
                      actions={actions}
                      rentalId={rental.id}
                      kind={kind}
                      onOpenSheet={setOpenSheet}
                    />
                  ))}
                </ul>
              </section>
            ))}
            {removed.length > 0 && (
              <ul>
                {removed.map((item) => (
                  <RemovedItemRow key={item.id} item={item} />
                ))}
              </ul>
            )}
            {!total && <p className="muted">{t('handover.empty', 'This rental has no lines yet.')}</p>}
          </div>
        </div>
        <div className="side">
          <div className="count">
            <p>
              {checked}
              <small> {t('checklists.of', 'of {total}', { total })}</small>
            </p>
            {issues.length > 0 && <b className="text-warning">{issues.join(', ')}</b>}
            <ProgressBar value={total ? checked / total : 0} label={t('handover.checked', 'Ticked')} />
            {countedAnyway && <small>{countedAnyway}</small>}
          </div>
          <NoteSignatures key={noteId ?? kind} {...{ kind, sheet, actions }} />
          <NoteScans
            rentalId={rental.id}
            noteRef={{ kind, noteId }}
            scans={note.documents}
            isClosed={isClosed}
          >
            {!isClosed && (
              <Button size="sm" icon={FileDown} busy={isMaking} onClick={() => void make()}>
                {t('handover.signedPaper.print', 'PDF to sign')}
              </Button>
            )}
          </NoteScans>
          <TextArea
            label={t('handover.remarks', 'Notes on the paper')}
            value={note.notes ?? ''}
            disabled={isClosed}
            onChange={(notes) => actions.set({ notes })}
          />
        </div>
      </div>
      <ConfirmDialog
        isOpen={question === 'finalize'}
        title={finalizeText}
        message={openEnds}
        confirmText={finalizeText}
        onConfirm={() => {
          // The question has to be cleared here, because finalizing does not always close the
          // dialog: with broken gear the note stays open beneath the condition dialog, and the
          // question would still stand there.
          done()
          finalize()
        }}
        onCancel={done}
      />
      <ConfirmDialog
        isOpen={question === 'reopen'}
        isDestructive
        title={t('handover.reopenTitle', 'Reopen this note?')}
        message={[
          t('handover.reopenText', 'It will follow the lines as they are now.'),
          (note.signatureData || note.houseSignatureData) &&
            t('handover.reopenSigned', 'Its signatures are removed: they stood for what it said.'),
        ]
          .filter(Boolean)
          .join(' ')}
        confirmText={t('handover.reopen', 'Reopen')}
        onConfirm={() => {
          done()
          // Without a noteId this reopens the main note of the kind.
          reopenNote(rental.id, { kind, noteId })
        }}
        onCancel={done}
      />
      <ConfirmDialog
        isOpen={question === 'delete'}
        isDestructive
        title={t('handover.deleteTitle', 'Delete this note?')}
        message={t('handover.deleteText', 'What was ticked and signed in it goes too.')}
        confirmText={t('handover.delete', 'Delete note')}
        onConfirm={() => {
          done()
          // Another phone may delete the note while the question is open; noteId is then undefined
          // and nothing happens. After a deletion the chosen id is no longer found among the
          // notes, so the dialog falls back to the main one.
          if (noteId) deletePartialNote(rental.id, kind, noteId)
        }}
        onCancel={done}
      />
      {openSheet && (
        <ConditionAudit {...openSheet} rentalId={rental.id} kind={kind} onClose={() => setOpenSheet(null)} />
      )}
      {found.length > 0 && (
        <GearConditionDialog
          isNewDamage
          returnId={returnIdOf(rental.id, { kind, noteId })}
          found={found}
          onClose={onClose}
        />
      )}
      {question === 'add' && (
        <PartialNoteDialog rental={rental} kind={kind} onAdded={setChosen} onClose={done} />
      )}
    </Dialog>
  )
}
