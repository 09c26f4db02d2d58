import { type BackendClient, backendClient } from '@/data/backendClient'

export const personalDataFileName = 'kelvora-data-export.json'

/** Everything that the backend keeps about the signed-in user, as a file to save. */
export async function requestPersonalDataExport(
  client: Pick<BackendClient, 'functions'> | null = backendClient,
): Promise<{ blob: Blob; filename: string }> {
  if (!client) throw new Error('No backend is configured')
  const { data, error } = await client.functions.invoke<string | object>('export-my-data', { method: 'POST' })
  if (error) throw error
  if (!data) throw new Error('Edge function returned an empty body.')
  const text = typeof data === 'string' ? data : JSON.stringify(data, null, 2)
  return { blob: new Blob([text], { type: 'application/json' }), filename: personalDataFileName }
}
