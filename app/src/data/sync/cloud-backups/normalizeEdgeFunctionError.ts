import { isRecord } from '@/shared/utils/plain'

interface NormalizedError {
  status: number
  error: { message: string; code: string | undefined; status: number }
}

/** Gives the refusals of all functions of the backend one form. */
export async function normalizeEdgeFunctionError(error: unknown): Promise<NormalizedError> {
  const { message, context } = isRecord(error) || error instanceof Error ? (error as ErrorLike) : {}
  const status =
    Number.isFinite(context?.status) && Number(context?.status) > 0 ? Number(context?.status) : 500
  const body: unknown = await Promise.resolve()
    .then(() => context?.clone?.().json())
    .catch(() => null) // no JSON: the error's own words stand
  const answer = isRecord(body) ? body : {}
  return {
    status,
    error: {
      message: String(answer.error || message || 'Edge function error'),
      code: answer.code === undefined ? undefined : String(answer.code),
      status,
    },
  }
}

interface ErrorLike {
  message?: string
  context?: Partial<Response>
}
