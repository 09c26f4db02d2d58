/*
 * Picks from a project's crew the people a camera report credits, each with a translated label.
 */
import type { Translate } from '@/i18n'
import type { Project } from '@/types'
import { findKeyCrew } from '../projects'

/**
 * Credits come out in this order, whatever the order of the crew.
 */
const labels = {
  director: 'Director',
  cinematographer: 'Cinematographer',
  operator: 'Camera operator',
  firstAssistant: '1st AC',
  secondAssistant: '2nd AC',
  dit: 'DIT',
  script: 'Script',
} as const

export interface ReportCredit {
  label: string
  name: string
}

/** Whom a lab or an editor asks about a take. */
export function findCameraReportCredits({ crew }: Pick<Project, 'crew'>, t: Translate): ReportCredit[] {
  const people = findKeyCrew(crew)
  return Object.entries(labels).flatMap(([key, label]) => {
    const name = people.get(key as keyof typeof labels)
    // A role that nobody fills leaves no line.
    return name ? [{ label: t(`cameraLogs.pdf.credits.${key}`, label), name }] : []
  })
}
