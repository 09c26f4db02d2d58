import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { updateProject } from '@/core/projects'
import { inOneStep, offerUndo } from '@/core/records'
import { type AddressBook, applyCrewDedupe, planBookingDedupe, planCrewDedupe } from '@/data/contacts'
import { mapReferences } from '@/data/mapReferences'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import type { CrewMember, Project } from '@/types'

/** A device without a network may name somebody by a contact that has gone into theirs. */
function planFor({ crew, temporaryCrew }: Pick<Project, 'crew' | 'temporaryCrew'>, { find }: AddressBook) {
  const withContact = <Member extends CrewMember>(member: Member): Member => ({
    ...member,
    contactId: find(member.contactId)?.id ?? member.contactId,
  })
  return [
    ...planCrewDedupe(crew?.map(withContact), true),
    ...planBookingDedupe(temporaryCrew?.map(withContact)),
  ]
}

/** One row for each person, who keeps what the budget has for the gear of the others. */
function mergeCrew(project: Project, contacts: AddressBook): Project {
  const plan = planFor(project, contacts)
  const rows = new Map(plan.flatMap(({ survivorId, sourceIds }) => sourceIds.map((id) => [id, survivorId])))
  return mapReferences(applyCrewDedupe(project, plan), projects, 'crew', (id) => rows.get(id) ?? id, {
    'crew_*': 'crew',
  })
}

/** People who have several rows in the crew, and how to make one row of each. */
export function useCrewDuplicateMerge({ id, crew, temporaryCrew }: Project) {
  const { t, tPlural } = useTranslation()
  const contacts = useAddressBook()
  const plan = useMemo(() => planFor({ crew, temporaryCrew }, contacts), [crew, temporaryCrew, contacts])
  const duplicateCount = plan.reduce((sum, { sourceIds }) => sum + sourceIds.length, 0)
  return {
    /** Rows that would go. */
    duplicateCount,
    names: plan.map(
      ({ survivorId }) =>
        [...(crew ?? []), ...(temporaryCrew ?? [])].find((member) => member.id === survivorId)?.name,
    ),
    mergeAllDuplicates() {
      const changes = inOneStep(() => updateProject(id, (current): Project => mergeCrew(current, contacts)), {
        description: t('project.crew.merged', 'Merge crew'),
      })
      if (!changes.length) return
      offerUndo(
        tPlural('project.crew.mergedCount', duplicateCount, {
          one: '{count} row merged',
          other: '{count} rows merged',
        }),
        changes,
      )
    },
  }
}
