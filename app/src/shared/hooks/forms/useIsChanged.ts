import { useState } from 'react'
import { isEqual } from '@/shared/utils/difference'

/** Whether a form that keeps its values by itself holds something else than at first. */
export function useIsChanged(values: unknown): boolean {
  const [first] = useState(values)
  return !isEqual(first, values)
}
