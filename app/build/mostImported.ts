/**
 * Scripts that fifty or more others import, as counted in a build. The entry page leads to their files, so that a change
 * of one renames only that one. A name that is gone costs nothing.
 */
export const mostImported =
  'Checkbox Dialog Notice Segmented TextField parts plus readAmount records trash'.split(' ')
