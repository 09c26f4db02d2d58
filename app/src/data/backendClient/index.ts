import { config } from '@/shared/services/config'

export interface BackendUser {
  id: string
  email?: string
  user_metadata?: Record<string, unknown>
}

export interface BackendAnswer {
  data: unknown
  error: { message: string } | null
  /** Only where it was asked for. */
  count?: number | null
}

/** Rows that a query picks; awaiting it sends it. */
export interface BackendQuery extends PromiseLike<BackendAnswer> {
  eq(column: string, value: unknown): BackendQuery
  in(column: string, values: readonly unknown[]): BackendQuery
}

/** What callers use of the hosted backend. Grows with the features that need it. */
export interface BackendClient {
  auth: {
    getSession(): Promise<{ data: { session: { user: BackendUser } | null } }>
  }
  from(table: string): {
    insert(row: object): PromiseLike<{ error: { message: string; code?: string } | null }>
    /** With `head` it answers the count without any rows. */
    select(columns: string, options?: { count?: 'exact'; head?: boolean }): BackendQuery
  }
  functions: {
    invoke<T>(
      name: string,
      options?: { method?: 'POST'; body?: unknown },
    ): Promise<{ data: T | null; error: Error | null }>
  }
}

/** The backend's address and public key are build settings; without them everything stays on the device. */
export const isBackendConfigured = (): boolean => Boolean(config.backendUrl && config.backendAnonKey)

/** Null while no backend is configured: callers answer neutrally and no screen breaks. */
export const backendClient: BackendClient | null = null
