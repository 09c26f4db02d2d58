const address = 'https://challenges.cloudflare.com/turnstile/v0/siteverify'
const patience = 10_000

/** Asks the captcha's service whether a person gave this answer. */
export async function isPerson(secret: string, token: unknown, networkAddress: string): Promise<boolean> {
  if (typeof token !== 'string' || !token) return false
  try {
    const response = await fetch(address, {
      method: 'POST',
      body: new URLSearchParams({ secret, response: token, remoteip: networkAddress }),
      signal: AbortSignal.timeout(patience),
    })
    return ((await response.json()) as { success?: boolean }).success === true
  } catch (error) {
    console.error(`The captcha could not be checked: ${(error as Error).message}`)
    return false
  }
}
