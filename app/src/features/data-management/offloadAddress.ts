import { useLocation, useNavigate } from 'react-router'
import type { WizardStep } from './wizard/useWizardStateMachine'

interface Place {
  dataProjectId?: string | undefined
  dayId?: string | undefined
  cardId?: string | undefined
  /** The step that is shown: none is the overview, "verify" reads a drive against its lists. */
  step?: WizardStep | 'verify' | undefined
}

const names: Record<keyof Place, string> = {
  dataProjectId: 'production',
  dayId: 'day',
  cardId: 'card',
  step: 'step',
}

export const offloadPath = (place: Place): string => {
  const query = new URLSearchParams()
  for (const [field, name] of Object.entries(names)) {
    const value = place[field as keyof Place]
    if (value) query.set(name, value)
  }
  return `/data-management${query.size ? `?${query}` : ''}`
}

/** Which production, day and card the page is about: a reload, and a link from elsewhere, find them again. */
export function useOffloadAddress() {
  const { search } = useLocation()
  const navigate = useNavigate()
  const query = new URLSearchParams(search)
  const read = (field: keyof Place) => query.get(names[field]) ?? undefined
  const place: Place = {
    dataProjectId: read('dataProjectId'),
    dayId: read('dayId'),
    cardId: read('cardId'),
    step: read('step') as Place['step'],
  }
  return {
    ...place,
    /** A new page: the browser's way back leads here. */
    open: (next: Place) => void navigate(offloadPath(next)),
    /**
     * Stays on the page: the browser's way back leads to what was before it. `atOnce` where both places have the same
     * fields: what is typed next must not change the former day.
     */
    change: (next: Place, { atOnce = false } = {}) =>
      void navigate(offloadPath({ ...place, ...next }), {
        replace: true,
        preventScrollReset: true,
        flushSync: atOnce,
      }),
  }
}

export type OffloadAddress = ReturnType<typeof useOffloadAddress>
