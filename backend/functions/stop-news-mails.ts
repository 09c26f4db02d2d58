import { type Admits, type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'

/** Whoever got the mail may have no account: its token is enough. Mail programs call it by themselves when asked to. */
export const admits: Admits = 'anybody'

export const method = 'GET or POST'

/** Ends mails of one kind to one address: {token}, or `?token=` as a mail's header has it. Answers {kind}. */
const stopNewsMails: EdgeFunction = async (request, { asService, setting }) => {
  const token = new URL(request.url).searchParams.get('token') ?? (await readInput(request)).token
  if (typeof token !== 'string' || !/^[0-9a-f]{64}$/.test(token))
    return refuse(400, 'validation_failed', 'The token of a mail is missing.')
  // Programs that look through mails open links by themselves: only a press on the page ends anything.
  if (request.method === 'GET') {
    return new Response(null, {
      status: 303,
      headers: { location: `${setting('PUBLIC_ORIGIN') ?? ''}/no-mails/${token}` },
    })
  }
  const { data: kind, error } = await asService.rpc('stop_news_mails', { stop_token: token })
  if (error) return refuseLike(error)
  return kind ? Response.json({ kind }) : refuse(404, 'no_such_mail', 'No mail holds this token.')
}
export default stopNewsMails
