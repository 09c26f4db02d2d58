import { useState } from 'react'
import { findProject, updateProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import { normalizeCrewDraft } from '@/shared/utils/project/projectNaming'
import type { CrewMember } from '@/types'

const nobody: CrewMember[] = []

/**
 * The crew as it stands in the fields: with the blanks that somebody is typing, and with rows that are still
 * empty. The project gets the tidy list with every change.
 */
export function useCrewDraft(projectId: string) {
  const { t } = useTranslation()
  const stored = useAppState(({ projects }) => projects.find(({ id }) => id === projectId)?.crew) ?? nobody
  const [draft, setDraft] = useState({ stored, crew: stored })
  // Undo, another tab or another device changed it.
  const crew = draft.stored === stored ? draft.crew : stored
  if (draft.stored !== stored) setDraft({ stored, crew })

  const write = (next: CrewMember[], actionDescription: string, historyKey?: string) => {
    const tidy = normalizeCrewDraft(next).map((member) => ({
      ...next.find(({ id }) => id === member.id), // day rates and whatever else is known
      ...member,
    }))
    updateProject(projectId, (project) => ({ ...project, crew: tidy }), {
      actionDescription,
      ...(historyKey && { historyKey }),
    })
    setDraft({ stored: findProject(projectId)?.crew ?? nobody, crew: next })
  }

  return {
    crew,
    /** Answers the id of the new, empty row. */
    add: () => {
      const id = generateId()
      setDraft({ stored, crew: [...crew, { id }] })
      return id
    },
    edit: (id: string, fields: Partial<CrewMember>) =>
      write(
        crew.map((member) => (member.id === id ? { ...member, ...fields } : member)),
        t('project.crew.edited', 'Edit crew'),
        `crew:${id}:${Object.keys(fields).join()}`,
      ),
    remove: (id: string) => {
      const rest = crew.filter((member) => member.id !== id)
      if (stored.some((member) => member.id === id))
        write(rest, t('project.crew.removed', 'Remove from crew'))
      else setDraft({ stored, crew: rest })
    },
  }
}
