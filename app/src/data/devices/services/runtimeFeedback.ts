import { type BackendClient, needBackendClient } from '@/data/backendClient'

/** How long a battery really lasted with a certain set-up. */
export interface RuntimeFeedback {
  /** The same for everybody with the same devices. */
  setupKey: string
  userId: string
  displayName: string
  camera: string
  /** At least `runtime` in hours and `batteriesPerDay`. */
  fields: { runtime: number; batteriesPerDay: number }
}

/** Carries the backend's reason, such as "DUPLICATE_PENDING". */
export class FeedbackError extends Error {
  readonly code?: string
  constructor(message: string, code?: string) {
    super(message)
    this.code = code
  }
}

export async function submitRuntimeFeedback(
  feedback: RuntimeFeedback,
  loadClient: () => Promise<BackendClient> = needBackendClient,
): Promise<void> {
  const client = await loadClient()
  const { error } = await client.from('runtime_feedback').insert(feedback)
  if (error) throw new FeedbackError(error.message, error.code)
}
