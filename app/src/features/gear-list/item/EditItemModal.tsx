/*
 * Edits one gear row or several at once in a dialog that has no draft: every field writes straight
 * to the project through actions.changeItems, and the rows are read back from the holder for the
 * next render. Values that differ between rows are read as undefined and shown as a placeholder or
 * hint. Parts that make sense for one row only, such as its name, warnings, provider list,
 * alternatives, facts and comments, are left out in a bulk edit. Closing is up to the parent,
 * through onClose.
 */
import { MessageSquare, Plus } from 'lucide-react'
import { use, useContext, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { libraryIdOf } from '@/data/owned-gear'
import {
  camerasOfUnits,
  detailsOf,
  distributeCameraSlots,
  listCameraPackageLetters,
  withItemField,
  withNameOf,
  withSlots,
} from '@/data/projects'
import { useTranslation } from '@/i18n'
import {
  Button,
  DeleteButton,
  Dialog,
  Select,
  StatusMark,
  Stepper,
  TextArea,
  TextField,
} from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { sayTooMany } from '@/shared/components/sayTooMany'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { mostOfRow } from '@/shared/utils/mostOfRow'
import type { GearItem, GearStatus } from '@/types'
import { findItems } from '../findRows'
import { useGearList, useHolder, useHolderShallow } from '../gearListView'
import { statusesOf, statusLevels, statusName } from '../gearWords'
import { withoutProvider, withProviderQuantity } from '../providers/chooseProvider'
import { ProviderMenu } from '../providers/ProviderMenu'
import { useProviderLook } from '../providers/providerLook'
import { CommentCountsContext, openItemComments } from '../rows/commentCounts'
import { CompatibilityWarnings } from '../summary/CompatibilityWarnings'
import { AlternativeFields } from './AlternativeFields'
import { BulkEditSummary } from './BulkEditSummary'
import { CameraSlots } from './CameraSlots'
import { EditItemProvidersList } from './EditItemProvidersList'
import { ItemFacts } from './ItemFacts'
import { ItemName } from './ItemName'
import './EditItemModal.css'

interface EditItemModalProps {
  /**
   * Whether this is a bulk edit depends on how many of these rows are found, not on how many ids
   * come in.
   */
  itemIds: readonly string[]
  /**
   * The parent must stop rendering the dialog here, as it is drawn open for as long as it is
   * mounted. Done, deleting, opening the comments and a provider's request all end up here.
   */
  onClose: () => void
}

/** The value that all rows share; undefined where they differ. */
function shared<T>(items: readonly GearItem[], read: (item: GearItem) => T): T | undefined {
  // Without rows there is no shared value, so the result is the same as for rows that differ.
  const [first] = items
  if (!first) return undefined
  const value = read(first)
  // Compared with ===, so read has to return a plain value such as a string or number. An object
  // or array built afresh on each call would count as different even for a single row.
  return items.every((item) => read(item) === value) ? value : undefined
}

/** Everything about one row, or what several have in common. Each change counts at once; Undo takes it back. */
export default function EditItemModal({ itemIds, onClose }: EditItemModalProps) {
  const { t, tPlural } = useTranslation()
  const { holder, actions } = useGearList()
  const { isShared } = useProjectAccess(holder.id)
  // Within this component it changes only wording: the title and the label of the closing button.
  const isReadOnly = use(ReadOnly)
  // The count of the first row is enough, since the comments button is drawn for a single row
  // only.
  const comments = useContext(CommentCountsContext).get(itemIds[0] ?? '')
  const { nameOf } = useProviderLook()
  const { deviceCatalog } = useDeviceContext()
  const settings = useHolder((project) => project?.settings)
  const items = useHolderShallow((project) => findItems(project, itemIds))
  // The button that the provider menu hangs on; null means that the menu is closed.
  const [menuAnchor, setMenuAnchor] = useState<HTMLElement | null>(null)
  const [first] = items
  // Stops once none of the rows is found. It has to stay below the hooks, which must run in the
  // same order on every render.
  if (!first) return null
  const isBulk = items.length > 1
  const mixed = t('items.edit.mixed', 'Different values')

  // The last argument names the field that the change belongs to. Restoring a name further down
  // passes the same 'dialog:name' as typing one does, so keep the two alike.
  const setField = (field: string, value: unknown) =>
    actions.changeItems(itemIds, (item) => withItemField(item, field, value), `dialog:${field}`)
  const cameras = listCameraPackageLetters({ settings })
  // Undefined where the rows are of different devices, which hides the camera choice in a bulk
  // edit. Rows without a library id are compared by name.
  const device = shared(items, (item) => libraryIdOf(item) ?? item.name)
  // The slots of all rows in one list, row after row. In a bulk edit its length also serves as the
  // number of units: rows with 2 and 1 slots give 3 units, so steppers appear. A single row counts
  // whole units and at least one, so a quantity of 2.5 gives 2 and 0.5 gives 1.
  const slots = items.flatMap((item) => camerasOfUnits(item, { settings }, deviceCatalog))
  // For one row the new list is that row's own. For several it covers all of them together and has
  // to be split up again before it is stored.
  const setSlots = (next: string[]) => {
    if (!isBulk) return actions.changeItems(itemIds, (item) => withSlots(item, next))
    // Keyed by id, because the change below is handed one row at a time and has to find that row's
    // part.
    const given = new Map(
      distributeCameraSlots(next, items).map(({ id, cameraAssignments }) => [id, cameraAssignments]),
    )
    // A row that got no part of the list is given an empty one, which replaces the slots it had.
    actions.changeItems(itemIds, (item) => withSlots(item, given.get(item.id) ?? []))
  }
  // While this is undefined, the stepper shows the hint about different values instead of a
  // number.
  const quantity = shared(items, (item) => item.quantity)
  const details = shared(items, (item) => detailsOf(t, item))
  // Missing notes are read as an empty text, so rows without notes agree with each other and
  // undefined is left to mean that they differ.
  const notes = shared(items, (item) => item.notes ?? '')

  return (
    <Dialog
      isOpen
      onClose={onClose}
      savesAtOnce
      // Often a press on a stepper is all.
      keepsKeyboardClosed
      title={
        isBulk
          ? t('items.edit.bulk.title', 'Editing {count} items', { count: items.length })
          : isReadOnly
            ? t('ui.list.details', 'Details')
            : t('gearList.editItem', 'Edit item')
      }
      onSubmit={onClose}
      summary={
        <DeleteButton
          label={t('items.remove', 'Remove item')}
          onDelete={() => {
            onClose()
            // The closed dialog gives the focus back to the row first; when the row then goes, its neighbour takes it.
            setTimeout(() => actions.remove(itemIds))
          }}
        />
      }
      actions={
        <Button variant="primary" type="submit">
          {isReadOnly ? t('ui.close', 'Close') : t('common.done', 'Done')}
        </Button>
      }
    >
      <CoEdited id={isBulk ? null : entityIds.gearItem(first.id)} className="stack">
        <BulkEditSummary items={items} t={t} />
        {/* Wide windows say the same in the panel beside the list; narrow ones have none. */}
        {!isBulk && <CompatibilityWarnings itemId={first.id} />}
        {!isBulk && (
          <ItemName
            item={first}
            onChange={(name) => setField('name', name)}
            onRestore={(before) =>
              actions.changeItems(itemIds, (item) => withNameOf(item, before), 'dialog:name')
            }
            onDone={() => actions.remember([first.id])}
          />
        )}
        <div className="edit-pair">
          <Stepper
            allowsFractions
            label={t('items.quantity', 'Quantity')}
            value={quantity}
            max={mostOfRow}
            onTooMuch={() => sayTooMany(t)}
            hint={quantity === undefined && mixed}
            onChange={(units) => setField('quantity', units)}
          />
          <Select<GearStatus>
            className="grow"
            label={t('items.status', 'Status')}
            value={shared(items, ({ status }) => status ?? 'needed') ?? null}
            placeholder={mixed}
            onChange={(status) => setField('status', status)}
            options={statusesOf(holder).map((value) => ({
              value,
              label: statusName(t, value),
              icon: <StatusMark level={statusLevels[value]} />,
            }))}
          />
        </div>
        <TextField
          label={t('items.details', 'Details')}
          value={details ?? ''}
          placeholder={details === undefined ? mixed : undefined}
          onChange={(text) => setField('details', text)}
        />
        {cameras.length > 0 && (device || !isBulk) && (
          <CameraSlots
            slots={slots}
            units={isBulk ? slots.length : Math.max(1, Math.trunc(first.quantity) || 1)}
            cameras={cameras}
            onChange={setSlots}
          />
        )}
        <section className="ui-label">
          <span className="cap">{t('items.edit.providers', 'Providers')}</span>
          {!isBulk && !!first.providerAssignments?.length && (
            <EditItemProvidersList
              item={first}
              assignments={first.providerAssignments}
              resolveProviderName={nameOf}
              onLeave={onClose}
              t={t}
              onSetAssignmentQuantity={(id, quantity) =>
                actions.changeItems(itemIds, (item) => withProviderQuantity(item, id, quantity))
              }
              onRemoveAssignment={(id) => actions.changeItems(itemIds, (item) => withoutProvider(item, id))}
              onReorderProviders={(from, to) =>
                actions.changeItems(itemIds, (item) => {
                  // A copy, because splice changes the list in place and the row's own list must
                  // stay as it was.
                  const list = [...(item.providerAssignments ?? [])]
                  // The inner splice runs first, so the target index counts in the list without
                  // the moved entry. Moving 0 to 2 in a, b, c leaves b, c and then inserts at 2,
                  // which gives b, c, a.
                  list.splice(to, 0, ...list.splice(from, 1))
                  return { ...item, providerAssignments: list }
                })
              }
            />
          )}
          <Button
            data-edits
            icon={Plus}
            size="sm"
            className="justify-self-start"
            onClick={(event) => setMenuAnchor(event.currentTarget)}
          >
            {t('items.edit.addProvider', 'Add provider')}
          </Button>
        </section>
        <TextArea
          label={t('items.notes', 'Notes')}
          rows={2}
          value={notes ?? ''}
          placeholder={notes === undefined ? mixed : undefined}
          onChange={(text) => setField('notes', text)}
        />
        {!isBulk && (
          <AlternativeFields
            item={first}
            onChange={setField}
            onRemove={(without) => actions.changeItems(itemIds, without, 'dialog:alternativeName')}
          />
        )}
        {!isBulk && <ItemFacts item={first} t={t} />}
        {!isBulk && isShared && (
          <Button
            icon={MessageSquare}
            size="sm"
            className="justify-self-start"
            onClick={() => {
              // Closes the dialog first, then opens the comments of this row.
              onClose()
              openItemComments(holder, first.id)
            }}
          >
            {comments
              ? tPlural('comments.count', comments, { one: '{count} comment', other: '{count} comments' })
              : t('comments.title', 'Comments')}
          </Button>
        )}
        {menuAnchor && (
          <ProviderMenu
            itemIds={itemIds}
            anchor={menuAnchor}
            onClose={() => {
              // The anchor of this render can still be used after the state is cleared, since the
              // new value arrives with the next render. Giving the focus back to the button lets
              // keyboard users go on where they were.
              setMenuAnchor(null)
              menuAnchor.focus()
            }}
          />
        )}
      </CoEdited>
    </Dialog>
  )
}
