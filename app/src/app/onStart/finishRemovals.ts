import { getSetting } from '@/shared/services/settings'

/** Finishes removing projects that were deleted for good while the page closed. */
export default async function finishRemovals(): Promise<void> {
  if (getSetting('projectRemovals', false))
    await (await import('@/core/projects/removeProject')).finishRemovals()
}
