/** The colours of `--v2-project-…` that a project's dot can have. */
export const projectColors = ['blue', 'green', 'orange', 'purple', 'red'] as const
export type ProjectColor = (typeof projectColors)[number]

/** A "R G B" triple for the dot of a project; projects of older versions have no colour of their own. */
export const projectColorValue = (color: unknown): string =>
  `var(--v2-project-${projectColors.find((known) => known === color) ?? 'blue'})`
