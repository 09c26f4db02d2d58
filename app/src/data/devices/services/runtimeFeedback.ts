import { type BackendClient, needBackendClient } from '@/data/backendClient'

/** How long a battery really lasted with a certain set-up. */
export interface RuntimeFeedback {
  /** Equal for everybody with the same devices. */
  setupKey: string
  userId: string
  displayName: string
  camera: string
  /** What was noted: at least `runtime` in hours and `batteriesPerDay`. */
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

/** What somebody sent, for administrators to look at. */
export interface ReceivedRuntime extends Omit<RuntimeFeedback, 'userId'> {
  id: string
  /** ISO 8601. */
  created_at: string
  status: 'pending' | 'accepted' | 'declined'
}

export async function listRuntimeFeedback(): Promise<readonly ReceivedRuntime[]> {
  const client = await needBackendClient()
  const { data } = await client
    .from('runtime_feedback')
    .select('id, created_at, status, displayName, setupKey, camera, fields')
    .order('created_at', { ascending: false })
    .limit(1000)
    .throwOnError()
  return data as ReceivedRuntime[]
}

export async function reviewRuntimeFeedback(id: string, accepts: boolean): Promise<void> {
  const client = await needBackendClient()
  await client.rpc('review_runtime_feedback', { feedback: id, accepts }).throwOnError()
}
