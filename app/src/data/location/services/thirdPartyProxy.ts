/** Asks another service through the server, which knows those services and what they take. */
export async function fetchViaThirdPartyProxy(
  provider: string,
  params: Record<string, string>,
): Promise<Response> {
  const { fetchFunction } = await import('@/data/auth') // only who asks needs accounts
  return fetchFunction('third-party-proxy', { params: { provider, ...params } })
}
