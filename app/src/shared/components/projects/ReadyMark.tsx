/*
 * Works out how ready a project is, as a percentage with the parts behind it, and draws it as a
 * bar with text. `useReady` returns plain values, so the same figure can be shown in other ways
 * than `ReadyMark` does.
 */
import type { CSSProperties } from 'react'
import { useProjectAccess } from '@/core/collab'
import { type ReadyPart, readyPartsOf, readyPercent } from '@/data/projects'
import { useTranslation } from '@/i18n'
import type { Project } from '@/types'
import './ReadyMark.css'

/** How far a project is before its shoot, and what counted. Whoever may not see prices gets the figure without them. */
export function useReady(project: Project) {
  const { t } = useTranslation()
  const { canViewBudget } = useProjectAccess(project.id)
  // Prices go before the percentage is worked out, so two people with different rights can see
  // different figures for one project.
  const parts = readyPartsOf(project).filter(({ key }) => canViewBudget || key !== 'prices')
  const percent = readyPercent(parts)
  // Null means there is no figure to show. It is kept apart from 0, which is a result and is
  // displayed.
  if (percent === null) return null
  const names: Record<ReadyPart['key'], string> = {
    days: t('dashboard.readyParts.days', 'Shooting days planned'),
    crew: t('dashboard.readyParts.crew', 'Crew with a person'),
    prices: t('dashboard.readyParts.prices', 'Rented gear with a price'),
    gear: t('dashboard.readyParts.gear', 'Gear approved'),
    tasks: t('dashboard.readyParts.tasks', 'Tasks done'),
  }
  return {
    percent,
    text: t('dashboard.ready', '{percent}% ready', { percent }),
    counted: parts.map(({ key, done, total }) => `${names[key]}: ${done}/${total}`),
  }
}

export function ReadyMark({ project }: { project: Project }) {
  const ready = useReady(project)
  if (!ready) return null
  // One part on each line, such as "Tasks done: 3/5". The tooltip and the hidden text for screen
  // readers share it.
  const counted = ready.counted.join('\n')
  return (
    <span className="ready-mark" title={counted}>
      <i style={{ '--w': `${ready.percent}%` } as CSSProperties} />
      {ready.text}
      <span className="sr-only">{counted}</span>
    </span>
  )
}
