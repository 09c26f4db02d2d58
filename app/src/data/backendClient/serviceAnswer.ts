/** Why another service could not be asked through the server. */
export type ServiceFailure = 'noServer' | 'notSetUp' | 'noAnswer'

export class ServiceError extends Error {
  readonly reason: ServiceFailure
  constructor(reason: ServiceFailure, message: string) {
    super(message)
    this.reason = reason
  }
}

/** The JSON of an answer; a refusal becomes an error that tells whether asking again could help. */
export async function readServiceAnswer<T>(response: Response, message: string): Promise<T> {
  if (response.ok) return response.json()
  const refusal = await response.json().catch(() => null)
  throw new ServiceError(
    response.status === 501 ? 'notSetUp' : 'noAnswer',
    refusal?.message || refusal?.error || message,
  )
}
