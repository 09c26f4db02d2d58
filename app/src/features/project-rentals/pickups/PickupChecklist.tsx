import { Check, Minus, Send } from 'lucide-react'
import { updateProject, useProject } from '@/core/projects'
import { type PickupRow, pickupGroupsOf, withPicked } from '@/data/checklists'
import { camerasOf, categoryDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button, Dialog, GroupHeader, IconButton, ProgressBar, StatusMark, Tapes } from '@/shared/components'
import { describePeriod, periodOf } from '@/shared/components/projects/bookingPeriod'
import { openMailProgram } from '@/shared/services/openMailProgram'
import { formatQuantity } from '@/shared/utils/quantity'
import './PickupChecklist.css'

interface PickupChecklistProps {
  projectId: string
  houseId: string
  houseName: string
  email: string
  /** Everything that came is ticked off. */
  onFinish: () => void
  onClose: () => void
}

const isMissing = ({ here, quantity }: PickupRow) => here < quantity

/** Rows count, as on the button that leads here: of one with eight drives, all eight have to be there. */
const countDone = (rows: readonly PickupRow[]) => rows.filter(({ here, quantity }) => here >= quantity).length

/** What a rental house hands over, to tick off with one thumb. It needs no network, and several people can tick at once. */
export default function PickupChecklist({
  projectId,
  houseId,
  houseName,
  email,
  onFinish,
  onClose,
}: PickupChecklistProps) {
  const { t, tPlural } = useTranslation()
  const project = useProject(projectId)
  if (!project) return null
  const groups = pickupGroupsOf(project, houseId).map(({ category, rows }) => ({
    category,
    rows,
    // A drone for next week isn't missing today.
    days: project.temporaryGear.includes(category) ? describePeriod(t, periodOf(category)) : '',
  }))
  const rows = groups.flatMap((group) => group.rows)
  const missing = rows.filter(isMissing)
  const done = countDone(rows)
  // Six of eight batteries are a pickup, too.
  const isBegun = rows.some(({ here }) => here > 0)
  const tick = (row: PickupRow, here: number) =>
    updateProject(
      projectId,
      (current) => ({
        ...current,
        pickupLists: {
          ...current.pickupLists,
          [houseId]: withPicked(current.pickupLists?.[houseId], row, here),
        },
      }),
      {
        actionDescription: t('pickupList.undo', 'Pickup'),
        historyKey: `pickup:${row.id}`,
        keepLastEdited: true,
      },
    )
  const tell = () => {
    const subject = t('pickupList.mail.subject', '{project}: missing at the pickup', {
      project: project.name,
    })
    const lines = groups.flatMap(({ rows, days }) =>
      rows
        .filter(isMissing)
        .map(
          ({ name, here, quantity }) => `${formatQuantity(quantity - here)}× ${name}${days && ` (${days})`}`,
        ),
    )
    const body = [t('pickupList.mail.text', 'These things were missing at the pickup:'), '', ...lines].join(
      '\n',
    )
    const words = `subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`
    openMailProgram(`mailto:${encodeURIComponent(email)}?${words}`, [email])
  }
  return (
    <Dialog
      isOpen
      savesAtOnce
      width={560}
      title={houseName}
      onClose={onClose}
      summary={
        isBegun &&
        missing.length > 0 && (
          <Button icon={Send} onClick={tell}>
            {tPlural('pickupList.tell', missing.length, {
              one: 'Tell the house: {count} missing',
              other: 'Tell the house: {count} missing',
            })}
          </Button>
        )
      }
      actions={
        <Button
          variant="primary"
          icon={Check}
          disabled={!isBegun}
          onClick={() => {
            onFinish()
            onClose()
          }}
        >
          {t('pickupList.finish', 'Finish pickup')}
        </Button>
      }
    >
      <div className="pickup-list">
        <div className="count">
          <b>{done}</b> {t('checklists.of', 'of {total}', { total: rows.length })}
        </div>
        <ProgressBar
          value={rows.length ? done / rows.length : 0}
          label={t('checklists.count', '{done} of {total}', { done, total: rows.length })}
        />
        {groups.map(({ category, days, rows }) => (
          <section key={category.id}>
            <GroupHeader
              name={categoryDisplayName(t, category.name)}
              detail={[
                t('checklists.count', '{done} of {total}', { done: countDone(rows), total: rows.length }),
                days,
              ]
                .filter(Boolean)
                .join(' · ')}
            />
            <ul>
              {rows.map((row) => (
                <Row key={row.id} row={row} onTick={tick} />
              ))}
            </ul>
          </section>
        ))}
      </div>
    </Dialog>
  )
}

function Row({ row, onTick }: { row: PickupRow; onTick: (row: PickupRow, here: number) => void }) {
  const { t } = useTranslation()
  const { name, quantity, details, here, item } = row
  const isWhole = here === quantity
  return (
    <li data-done={isWhole || undefined}>
      {/* The whole row is the button: gloves hit no small box. */}
      <button
        type="button"
        aria-pressed={isWhole ? true : here ? 'mixed' : false}
        onClick={() => onTick(row, isWhole ? 0 : quantity)}
      >
        <span className="qty">
          {formatQuantity(quantity)}
          <i>×</i>
        </span>
        <span className="grow words">
          <b>{name}</b>
          <small className="muted clip">
            <Tapes cameras={camerasOf(item).map(({ index }) => index)} most={3} />
            {here > 0 && !isWhole
              ? t('pickupList.part', '{here} of {total} here', {
                  here: formatQuantity(here),
                  total: formatQuantity(quantity),
                })
              : details}
          </small>
        </span>
        <span className="mark">
          <StatusMark level={isWhole ? 'full' : here ? 'half' : 'ring'} />
        </span>
      </button>
      {quantity > 1 && here > 0 && (
        <IconButton
          icon={Minus}
          label={t('pickupList.less', 'One less of {name} is here', { name })}
          onClick={() => onTick(row, here - 1)}
        />
      )}
    </li>
  )
}
