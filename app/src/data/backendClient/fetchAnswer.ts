/** Stored files may be pages themselves. */
const namesPage = /\.x?html?(?:\?|$)/i

/** How hotels, firewalls and proxies keep people out. What else a proxy refuses, such as a file that is too large, counts. */
const blocks = [401, 403, 407, 511]

/**
 * Hotels and trains answer whatever is asked with their login page, and with a status of 200; firewalls with a page, too.
 * That is no answer of the server, and fails as without a network. Else a mail would count as sent, the page as
 * somebody's receipt, and what waits as refused.
 */
export function expectAnswer(answer: Response, address: string): Response {
  const isPage = answer.headers.get('content-type')?.startsWith('text/html')
  if (isPage && (answer.ok ? !namesPage.test(address) : blocks.includes(answer.status)))
    throw new TypeError('Failed to fetch: a page came in place of the answer')
  return answer
}

/** Asks the server. */
export async function fetchAnswer(input: string | URL, init?: RequestInit): Promise<Response> {
  return expectAnswer(await fetch(input, init), String(input))
}
