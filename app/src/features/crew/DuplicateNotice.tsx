import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { updateProject } from '@/core/projects'
import { inOneStep, takeBack } from '@/core/records'
import { type AddressBook, applyCrewDedupe, planCrewDedupe } from '@/data/contacts'
import { mapReferences } from '@/data/mapReferences'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'

/** A device without a network may name somebody by a contact that has gone into theirs. */
const planFor = (crew: Project['crew'], { find }: AddressBook) =>
  planCrewDedupe(
    crew?.map((member) => ({ ...member, contactId: find(member.contactId)?.id ?? member.contactId })),
    true,
  )

/** One row for each person, who keeps what the budget has for the gear of the others. */
function mergeCrew(project: Project, contacts: AddressBook): Project {
  const plan = planFor(project.crew, contacts)
  const rows = new Map(plan.flatMap(({ survivorId, sourceIds }) => sourceIds.map((id) => [id, survivorId])))
  return mapReferences(applyCrewDedupe(project, plan), projects, 'crew', (id) => rows.get(id) ?? id, {
    'crew_*': 'crew',
  })
}

/** Says who stands twice in the crew, and makes one row of them. */
export function DuplicateNotice({ project }: { project: Project }) {
  const { t, tPlural } = useTranslation()
  const contacts = useAddressBook()
  const plan = useMemo(() => planFor(project.crew, contacts), [project.crew, contacts])
  const count = plan.reduce((sum, { sourceIds }) => sum + sourceIds.length, 0)
  if (!count) return null
  const names = plan.map(({ survivorId }) => project.crew?.find(({ id }) => id === survivorId)?.name)
  const merge = () => {
    const changes = inOneStep(
      () => updateProject(project.id, (current): Project => mergeCrew(current, contacts)),
      { description: t('project.crew.merged', 'Merge crew') },
    )
    if (!changes.length) return
    showToast({
      type: 'success',
      message: tPlural('project.crew.mergedCount', count, {
        one: '{count} row merged',
        other: '{count} rows merged',
      }),
      action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
    })
  }
  return (
    <Notice tone="warning" className="m-4 mb-0">
      <span>{t('project.crew.twice', 'In the crew twice: {names}', { names: names.join(', ') })}</span>{' '}
      <Button data-edits size="sm" onClick={merge}>
        {t('contacts.merge.action', 'Merge')}
      </Button>
    </Notice>
  )
}
