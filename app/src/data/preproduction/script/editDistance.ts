import { levenshtein } from '@/shared/utils/levenshtein'

/** How many letters have to be put in, taken out or changed to make one text of the other. */
export const editDistance = (first?: string | null, second?: string | null): number =>
  levenshtein(first ?? '', second ?? '')
