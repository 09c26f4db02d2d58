import { isRecord } from '@/shared/utils/plain'

const name = 'kelvora.openTour'

/** The tour of this tab, which a reload doesn't end. Other tabs have their own. */
export const openTour = {
  read(): { tourId: string; stepId: string } | null {
    try {
      const stored: unknown = JSON.parse(sessionStorage.getItem(name) ?? 'null')
      return isRecord(stored) && typeof stored.tourId === 'string' && typeof stored.stepId === 'string'
        ? { tourId: stored.tourId, stepId: stored.stepId }
        : null
    } catch {
      return null // Without storage a reload ends the tour.
    }
  },
  stepOf: (tourId: string): string | undefined => {
    const open = openTour.read()
    return open?.tourId === tourId ? open.stepId : undefined
  },
  remember(tourId: string, stepId: string): void {
    try {
      sessionStorage.setItem(name, JSON.stringify({ tourId, stepId }))
    } catch {
      // Without storage a reload ends the tour.
    }
  },
  forget(): void {
    try {
      sessionStorage.removeItem(name)
    } catch {
      // Without storage there is nothing to forget.
    }
  },
}
