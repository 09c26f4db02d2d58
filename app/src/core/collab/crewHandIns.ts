import { getCurrentUid } from '@/data/auth'
import { getSetting, setSetting } from '@/shared/services/settings'

const keyOf = () => `crewHandIns.${getCurrentUid()}`

/** Remembers that crew have handed in hours or costs to this person: they are on the server alone. */
export function noteHandIns<Row>(rows: readonly Row[]): readonly Row[] {
  if (rows.length) setSetting(keyOf(), true)
  return rows
}

/** Whether sums lack something while the server can't be asked: most people have no crew that hands in anything. */
export const hasHandIns = (): boolean => getSetting(keyOf(), false)
