import { Plus, UsersRound } from 'lucide-react'
import { useState } from 'react'
import type { Colleague } from '@/core/collab/useColleagues'
import { getPreference, setPreferences, usePreference } from '@/core/state'
import type { CrewGroup } from '@/data/records/preference-sections/crewGroups'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, DeleteButton, FormDialog, SearchField, TextField } from '@/shared/components'
import { useDeletion } from '@/shared/hooks/forms/useDeletion'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useOpenRecord } from '@/shared/hooks/forms/useOpenRecord'
import { generateId } from '@/shared/utils/generateId'
import { withToggled } from '@/shared/utils/withToggled'

const noGroups: CrewGroup[] = []
/** From so many people on a field finds them. */
const manyPeople = 10

const setGroups = (change: (groups: readonly CrewGroup[]) => CrewGroup[]) =>
  setPreferences({ crewGroups: change(getPreference('crewGroups', noGroups)) })

/** Connections that are invited to a project together. */
export function CrewGroups({ colleagues }: { colleagues: readonly Colleague[] }) {
  const { t, tPlural } = useTranslation()
  const groups = usePreference('crewGroups', noGroups)
  const [opened, setOpened] = useState<CrewGroup | null>(null)
  const { record: group, isGone } = useOpenRecord(groups, opened)
  if (!groups.length && colleagues.length < 2) return null
  return (
    <div className="crew-groups">
      {groups.map((group) => (
        <Button key={group.id} size="sm" icon={UsersRound} onClick={() => setOpened(group)}>
          {group.name}{' '}
          <span className="muted">
            {tPlural('contacts.groups.people', group.emails.length, {
              one: '{count} person',
              other: '{count} people',
            })}
          </span>
        </Button>
      ))}
      <Button
        size="sm"
        variant="quiet"
        icon={Plus}
        onClick={() => setOpened({ id: generateId(), name: '', emails: [] })}
      >
        {t('contacts.groups.new', 'New group')}
      </Button>
      {group && (
        <GroupDialog group={group} isGone={isGone} colleagues={colleagues} onClose={() => setOpened(null)} />
      )}
    </div>
  )
}

interface GroupDialogProps {
  group: CrewGroup
  isGone: boolean
  colleagues: readonly Colleague[]
  onClose: () => void
}

function GroupDialog({ group, isGone, colleagues, onClose }: GroupDialogProps) {
  const { t } = useTranslation()
  const remove = useDeletion()
  const [search, setSearch] = useState('')
  const isKnown = group.name !== ''
  const form = useDraft(group, {
    name: `crewGroup:${isKnown ? group.id : 'new'}`,
    check: ({ name, emails }) => ({
      name: !name.trim() && t('contacts.groups.needsName', 'Name the group, such as "Camera department".'),
      emails: !emails.length && t('contacts.groups.needsPeople', 'Choose who belongs to it.'),
    }),
    save: (_changes, whole) =>
      setGroups((groups) =>
        groups.some(({ id }) => id === whole.id)
          ? groups.map((other) => (other.id === whole.id ? whole : other))
          : [...groups, whole],
      ),
  })
  const { emails } = form.values
  // Whose connection has ended can still be invited, or taken out.
  const others = emails.filter((email) => !colleagues.some((colleague) => colleague.email === email))
  const people = [...colleagues, ...others.map((email) => ({ uid: email, name: email, email }))]
  const wanted = search.trim().toLowerCase()
  return (
    <FormDialog
      form={form}
      isGone={isGone}
      title={isKnown ? t('contacts.groups.edit', 'Edit group') : t('contacts.groups.new', 'New group')}
      description={t('contacts.groups.text', '"Share" in a project invites all of them at once.')}
      summary={
        isKnown && (
          <DeleteButton
            label={t('contacts.groups.delete', 'Delete group')}
            onDelete={() => {
              remove(group.name, () => setGroups((groups) => groups.filter(({ id }) => id !== group.id)))
              onClose()
            }}
          />
        )
      }
      onClose={onClose}
    >
      <div className="grid gap-3">
        <TextField label={t('contacts.groups.name', 'Name')} autoFocus {...form.field('name')} />
        {people.length >= manyPeople && (
          <SearchField
            label={t('contacts.groups.search', 'Search people')}
            value={search}
            onChange={setSearch}
          />
        )}
        <fieldset className="grid gap-1" aria-label={t('contacts.connect.title', 'Connections')}>
          {people
            .filter(({ name, email }) => `${name} ${email}`.toLowerCase().includes(wanted))
            .map(({ uid, name, email }) => (
              <Checkbox
                key={uid}
                checked={emails.includes(email)}
                onChange={() => form.set({ emails: withToggled(emails, email) })}
              >
                {name}
              </Checkbox>
            ))}
        </fieldset>
        {form.faults.emails && (
          <p role="alert" className="text-error">
            {form.faults.emails}
          </p>
        )}
      </div>
    </FormDialog>
  )
}
