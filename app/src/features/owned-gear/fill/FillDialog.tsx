import { groupBy } from '@common/groupBy'
import { useEffect, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useRecords } from '@/core/records'
import { useSaveStatus } from '@/core/state'
import { gearSets } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { Button, Dialog, EnterLeadsOn, Select } from '@/shared/components'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { FillRow } from './FillRow'
import { lacks, missingFields, missingLabel } from './missingFields'
import './FillDialog.css'

/** Thousands of fields take long to draw. */
const shownAtOnce = 40

export type MissingKey = (typeof missingFields)[number]['key']

interface FillDialogProps {
  /** Begins with this one, where it was left. */
  start?: MissingKey
  /** Opens the editor, for what needs more room than a field. */
  onEdit: (id: string, from: MissingKey) => void
  onClose: () => void
}

/** Fills in what items lack, one kind after the other. Each field is kept as it is typed. */
export function FillDialog({ start, onEdit, onClose }: FillDialogProps) {
  const { t, tPlural } = useTranslation()
  const items = useListedGear()
  const sets = useRecords(gearSets)
  const counts = useMemo(
    () =>
      new Map(
        missingFields.map((field) => [field.key, items.filter((item) => lacks(item, field, sets)).length]),
      ),
    [items, sets],
  )
  const first = missingFields.find(({ key }) => counts.get(key)) ?? missingFields[0]
  const [key, setKey] = useState<MissingKey>(start ?? first.key)
  const field = missingFields.find((known) => known.key === key) ?? first
  // What was just filled in stays in its place until another kind is chosen.
  const idsOf = (wanted: MissingKey) => {
    const chosen = missingFields.find((known) => known.key === wanted) ?? first
    return items.filter((item) => lacks(item, chosen, sets)).map(({ id }) => id)
  }
  const [ids, setIds] = useState(() => idsOf(key))
  const [limit, setLimit] = useState(shownAtOnce)
  const rows = useRef<HTMLDivElement>(null)
  const byId = useMemo(() => new Map(items.map((item) => [item.id, item])), [items])
  const listed = ids.flatMap((id) => byId.get(id) ?? [])
  // Several of one device stand together: they came with one delivery note.
  const groups = [...groupBy(listed, ({ __device, id }) => __device?.id ?? id).values()].flat()
  const choose = (next: MissingKey) => {
    setKey(next)
    setIds(idsOf(next))
    setLimit(shownAtOnce)
  }
  const leadOn = (field: HTMLInputElement) => {
    // A choice holds its value in a second field, which nobody sees.
    const fields = () => [
      ...(rows.current?.querySelectorAll<HTMLInputElement>('.inputs input:not([aria-hidden="true"])') ?? []),
    ]
    const place = fields().indexOf(field)
    if (place < 0) return false
    // What is known already is passed over.
    const findNext = () =>
      fields()
        .slice(place + 1)
        .find(({ value }) => !value)
    if (!findNext() && groups.length > limit) flushSync(() => setLimit(limit + shownAtOnce))
    findNext()?.focus()
    return true
  }
  return (
    <Dialog
      isOpen
      width={720}
      className="gear-fill"
      savesAtOnce
      title={t('ownedGear.fill.title', 'Add missing data')}
      onClose={onClose}
      summary={<SaveState />}
      actions={
        <Button variant="primary" onClick={onClose}>
          {t('common.done', 'Done')}
        </Button>
      }
    >
      <Select
        label={t('ownedGear.fill.missing', 'What is missing')}
        value={key}
        onChange={choose}
        options={missingFields
          .filter((known) => counts.get(known.key) || known.key === key)
          .map((known) => ({
            value: known.key,
            label: `${missingLabel(t, known)} (${counts.get(known.key) ?? 0})`,
          }))}
      />
      {groups.length ? (
        <EnterLeadsOn ref={rows} className="rows" onEnter={leadOn}>
          {groups.slice(0, limit).map((item) => (
            <FillRow key={item.id} item={item} field={field} onEdit={onEdit} />
          ))}
        </EnterLeadsOn>
      ) : (
        <p className="secondary">{t('ownedGear.fill.nothing', 'Nothing is missing here.')}</p>
      )}
      {groups.length > limit && (
        <Button onClick={() => setLimit(limit + shownAtOnce)}>
          {tPlural('ownedGear.fill.more', groups.length - limit, {
            one: 'Show {count} more',
            other: 'Show {count} more',
          })}
        </Button>
      )}
    </Dialog>
  )
}

/** Whether what was typed is kept on the device. */
function SaveState() {
  const { t } = useTranslation()
  const { isPending, failure } = useSaveStatus()
  const [wasUsed, setWasUsed] = useState(false)
  useEffect(() => {
    if (isPending) setWasUsed(true)
  }, [isPending])
  if (!wasUsed) return null
  return (
    <span role="status">
      {failure
        ? t('ownedGear.fill.failed', 'Save failed')
        : isPending
          ? t('ownedGear.fill.saving', 'Saving…')
          : t('ownedGear.fill.saved', 'Saved')}
    </span>
  )
}
