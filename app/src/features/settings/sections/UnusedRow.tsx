import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { deleteContacts } from '@/core/contacts'
import { findUnusedContacts } from '@/core/contacts/findUnused'
import { removeCustomDevices } from '@/core/devices'
import { findUnusedDevices } from '@/core/devices/findUnused'
import { inOneStep, offerUndo } from '@/core/records'
import { shownRole } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, EmptyState } from '@/shared/components'
import { SettingsActionRow } from '@/shared/components/SettingsActionRow'
import { useArrivalReason } from '@/shared/hooks/storage/useArrivalReason'
import { useLongTask } from '@/shared/hooks/ui/useLongTask'
import './UnusedRow.css'

interface UnusedThing {
  id: string
  name: string
  detail: string
}

interface Unused {
  contacts: readonly UnusedThing[]
  devices: readonly UnusedThing[]
}

async function findUnused(): Promise<Unused> {
  const [contacts, devices] = await Promise.all([findUnusedContacts(), findUnusedDevices()])
  return {
    contacts: contacts.map((contact) => ({
      id: contact.id,
      name: contact.name,
      detail: [shownRole(contact), contact.company].filter(Boolean).join(', '),
    })),
    devices: devices.map(({ id, name, brand = '' }) => ({ id, name, detail: brand })),
  }
}

/** Finds contacts and own devices that nothing needs, and lets people choose which of them go. */
export function UnusedRow() {
  const { t } = useTranslation()
  const { isRunning, run } = useLongTask('settings.findUnused')
  const arrivalReason = useArrivalReason()
  const [unused, setUnused] = useState<Unused | null>(null)
  const look = async () => {
    const found = await run(
      findUnused,
      t('settings.unused.failed', 'Your records could not be looked through. Try again.'),
    )
    if (found) setUnused(found)
  }
  return (
    <>
      <SettingsActionRow
        title={t('settings.unused.title', 'Contacts and devices that nobody uses')}
        description={t('settings.unused.text', 'You see them first, and choose which go.')}
        icon={Trash2}
        actionLabel={t('settings.unused.look', 'Look for them')}
        disabledReason={arrivalReason}
        isLoading={isRunning}
        onClick={() => void look()}
      />
      {unused && <UnusedDialog {...unused} onClose={() => setUnused(null)} />}
    </>
  )
}

function UnusedDialog({ contacts, devices, onClose }: Unused & { onClose: () => void }) {
  const { t, tPlural } = useTranslation()
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const isEmpty = !contacts.length && !devices.length
  const choose = (ids: readonly string[], isChosen: boolean) =>
    setChosen((current) => {
      const next = new Set(current)
      for (const id of ids) isChosen ? next.add(id) : next.delete(id)
      return next
    })
  const remove = () => {
    const of = (things: readonly UnusedThing[]) => things.flatMap(({ id }) => (chosen.has(id) ? id : []))
    const changes = inOneStep(
      () => {
        deleteContacts(of(contacts))
        removeCustomDevices(of(devices))
      },
      { isAutomatic: true },
    )
    onClose()
    offerUndo(
      tPlural('settings.unused.removed', chosen.size, {
        one: '{count} entry deleted',
        other: '{count} entries deleted',
      }),
      changes,
    )
  }
  const group = { chosen, onChoose: choose }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      onSubmit={remove}
      title={t('settings.unused.title', 'Contacts and devices that nobody uses')}
      description={
        isEmpty
          ? undefined
          : t(
              'settings.unused.explain',
              'No project, archive, trash, paper or rental names them. Favorites aren’t listed.',
            )
      }
      actions={
        isEmpty ? (
          <Button variant="primary" onClick={onClose}>
            {t('common.done', 'Done')}
          </Button>
        ) : (
          <>
            <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
            <Button type="submit" variant="danger" disabled={!chosen.size}>
              {t('settings.unused.remove', 'Delete {count}', { count: chosen.size })}
            </Button>
          </>
        )
      }
    >
      {isEmpty && (
        <EmptyState illustration="list" title={t('settings.unused.none', 'Everything here is in use')} />
      )}
      <UnusedGroup title={t('settings.unused.contacts', 'Contacts')} things={contacts} {...group} />
      <UnusedGroup title={t('settings.unused.devices', 'Your own devices')} things={devices} {...group} />
    </Dialog>
  )
}

interface UnusedGroupProps {
  title: string
  things: readonly UnusedThing[]
  chosen: ReadonlySet<string>
  onChoose: (ids: readonly string[], isChosen: boolean) => void
}

function UnusedGroup({ title, things, chosen, onChoose }: UnusedGroupProps) {
  if (!things.length) return null
  const count = things.filter(({ id }) => chosen.has(id)).length
  return (
    <fieldset className="unused-things">
      <legend className="sr-only">{title}</legend>
      <Checkbox
        checked={count === things.length}
        indeterminate={count > 0 && count < things.length}
        onChange={(isChosen) =>
          onChoose(
            things.map(({ id }) => id),
            isChosen,
          )
        }
      >
        <b>{title}</b> <span className="muted">{things.length}</span>
      </Checkbox>
      {things.map(({ id, name, detail }) => (
        <Checkbox key={id} checked={chosen.has(id)} onChange={(isChosen) => onChoose([id], isChosen)}>
          <span>
            {name} <span className="muted">{detail}</span>
          </span>
        </Checkbox>
      ))}
    </fieldset>
  )
}
