/** The part of the backend's client that a customer's page needs. */
export interface FunctionsClient {
  functions: {
    invoke: (
      name: string,
      options: { body: object },
    ) => Promise<{ data: unknown; error: { message: string; context?: unknown } | null }>
  }
}
