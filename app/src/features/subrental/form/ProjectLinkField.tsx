/*
 * Lets the user link the rental to one of the projects they may change, and writes the project's
 * id and the type of link into the draft. Projects that another rental holds are listed but can't
 * be chosen.
 */
import { useMemo } from 'react'
import { useProjectsToChange } from '@/core/collab'
import { useRecord, useRecords } from '@/core/records'
import { projects as projectsKind } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import type { SubrentalValues } from './subrentalValues'

/** The user's own project that uses this gear. */
export function ProjectLinkField({ form }: { form: Draft<SubrentalValues> }) {
  const { t } = useTranslation()
  const open = useProjectsToChange()
  const rentals = useRecords(rentalTransactions)
  const { id: ownId, linked_project_id, link_type } = form.values
  const linked = useRecord(projectsKind, linked_project_id ?? '')
  const options = useMemo(() => {
    // Projects held by other rentals. The rental itself is skipped, or its own link would block
    // it, and a deleted rental frees its project.
    const taken = new Set(
      rentals.flatMap(({ id, linked_project_id: project, deleted }) =>
        project && id !== ownId && !deleted ? project : [],
      ),
    )
    // A linked project that the user can't change is missing from the open ones. It is put in
    // front, so that the select has an option for its current value.
    return [
      { value: '', label: t('subrentals.link.none', 'Not linked') },
      ...(linked && !open.includes(linked) ? [linked, ...open] : open).map(({ id, name }) => {
        // The project linked now stays selectable even if another rental holds it too.
        const isTaken = taken.has(id) && id !== linked_project_id
        const label = name || t('subrentals.link.untitled', 'Untitled project')
        return {
          value: id,
          label: isTaken ? `${label} — ${t('subrentals.link.taken', 'already linked')}` : label,
          disabled: isTaken,
        }
      }),
    ]
  }, [open, linked, rentals, ownId, linked_project_id, t])
  // The category of temporary gear that it follows belongs to its project.
  if (link_type === 'temporary') return null
  // Id and type change together: the empty option sets both to null, any other makes the link a
  // regular one.
  return (
    <Select
      className="whole"
      label={t('subrentals.link.label', 'Link to project')}
      hint={t(
        'subrentals.link.hint',
        'Linking mirrors owned-gear items onto the project gear list and keeps both in sync.',
      )}
      value={linked_project_id ?? ''}
      options={options}
      onChange={(id) => form.set({ linked_project_id: id || null, link_type: id ? 'regular' : null })}
    />
  )
}
