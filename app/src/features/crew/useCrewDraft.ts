import { useLayoutEffect, useMemo, useRef, useState } from 'react'
import { findProject, hasChanged, updateProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { normalizeCrewDraft } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import type { CrewMember } from '@/types'

const nobody: CrewMember[] = []

/**
 * The crew as it stands in the fields: with the blanks that somebody is typing, and with rows that are still
 * empty. The project gets the tidy list with every change.
 */
export function useCrewDraft(projectId: string, list: 'crew' | 'temporaryCrew' = 'crew') {
  const { t } = useTranslation()
  const stored = useAppState(({ projects }) => projects.find(({ id }) => id === projectId)?.[list]) ?? nobody
  const [draft, setDraft] = useState({ stored, crew: stored })
  // Undo, another tab or another device changed it.
  const crew = draft.stored === stored ? draft.crew : stored
  if (draft.stored !== stored) setDraft({ stored, crew })

  const latest = useRef(crew)
  useLayoutEffect(() => {
    latest.current = crew
  })

  // The same functions all the time: typing renders one row of a crew of 200.
  const actions = useMemo(() => {
    const storedCrew = () => findProject(projectId)?.[list] ?? nobody
    const show = (crew: CrewMember[]) => {
      latest.current = crew // for whoever adds somebody and fills them in at once
      setDraft({ stored: storedCrew(), crew })
    }
    const write = (next: CrewMember[], actionDescription: string, historyKey?: string) => {
      const tidy = normalizeCrewDraft(next).map((member) => ({
        ...next.find(({ id }) => id === member.id), // Day rates and whatever else is known stay.
        ...member,
      }))
      updateProject(projectId, (project) => ({ ...project, [list]: tidy }), {
        actionDescription,
        ...(historyKey && { historyKey }),
      })
      show(next)
    }
    return {
      /** Answers the id of the new, empty row. */
      add: () => {
        const id = generateId()
        show([...latest.current, { id }])
        return id
      },
      edit: (id: string, fields: Partial<CrewMember>) =>
        write(
          latest.current.map((member) => (member.id === id ? { ...member, ...fields } : member)),
          t('project.crew.edited', 'Edit crew'),
          `crew:${id}:${Object.keys(fields).join()}`,
        ),
      remove: (id: string) => {
        const rest = latest.current.filter((member) => member.id !== id)
        const isStored = storedCrew().some((member) => member.id === id)
        if (!isStored) return show(rest)
        const { name, role, phone, email } = latest.current.find((member) => member.id === id) ?? {}
        if (!hasChanged(projectId, () => write(rest, t('project.crew.removed', 'Remove from crew')))) return
        showToast({
          message: t('project.crew.gone', '{name} removed', { name: name || role || phone || email || '' }),
          action: undoLast(t),
        })
      },
    }
  }, [projectId, list, t])
  return { crew, ...actions }
}
