/** Stored files may be pages themselves. */
const namesPage = /\.x?html?(?:\?|$)/i

/**
 * Asks the server. Hotels and trains answer whatever is asked with their login page, and with a status of 200: that is no
 * answer, and fails as without a network. Else a mail would count as sent, and the page as somebody's receipt.
 */
export async function fetchAnswer(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
  const answer = await fetch(input, init)
  const isPage = answer.headers.get('content-type')?.startsWith('text/html')
  if (answer.ok && isPage && !namesPage.test(input instanceof Request ? input.url : String(input)))
    throw new TypeError('Failed to fetch: a page came in place of the answer')
  return answer
}
