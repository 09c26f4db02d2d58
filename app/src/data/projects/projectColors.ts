/** The colours of `--v2-project-…` that a project's dot can have. */
export const projectColors = ['blue', 'green', 'orange', 'purple', 'red'] as const
export type ProjectColor = (typeof projectColors)[number]

/** Colours take turns, so that neighbours on the dashboard and in the calendar differ. */
export const nextProjectColor = (projectCount: number): ProjectColor =>
  projectColors[projectCount % projectColors.length] as ProjectColor

/** A "R G B" triple for the dot of a project; projects of older versions have no colour of their own. */
export const projectColorValue = (color: unknown): string =>
  `var(--v2-project-${projectColors.find((known) => known === color) ?? 'blue'})`
