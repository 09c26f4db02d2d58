import { createFloodGate } from '../src/functions/createFloodGate'
import { type EdgeFunction, refuse } from '../src/functions/edgeFunction'
import { fetchPublic } from '../src/functions/fetchPublic'
import { readPageHead } from '../src/functions/readPageHead'

export const method = 'GET'

const patience = 10_000
const largestPicture = 5 * 1024 * 1024
const longestHead = 512 * 1024
/** An SVG is a page that can do things; the others are only looked at. */
const pictures = /^image\/(png|jpe?g|gif|webp|avif)\b/

/** The title and picture of a page: {url}. */
async function page(address: string): Promise<Response> {
  const { body, url } = await fetchPublic(address, {
    type: 'text/html',
    maxBytes: longestHead,
    patience,
    isCut: true,
  })
  const { title, image } = readPageHead(body.toString('utf8'))
  const picture = image && URL.canParse(image, url.href) ? new URL(image, url) : null
  return Response.json({ title, thumbnail_url: picture?.protocol === 'https:' ? picture.href : '' })
}

async function thumbnail(address: string): Promise<Response> {
  const { type, body } = await fetchPublic(address, { type: 'image/', maxBytes: largestPicture, patience })
  if (!pictures.test(type)) throw new Error('not a picture')
  return new Response(new Uint8Array(body), {
    headers: { 'content-type': type, 'x-content-type-options': 'nosniff' },
  })
}

/** Each link of a moodboard is looked at twice, when somebody adds it. */
const isFlood = createFloodGate(120)

/** Looks at an address for a moodboard, so that its readers don't have to: {provider: "noembed" or "thumbnail", url}. */
const linkPreview: EdgeFunction = async (request, { caller }) => {
  if (isFlood(caller?.uid ?? ''))
    return refuse(429, 'over_request_rate_limit', 'Too many links at once. Try again in a minute.')
  const given = new URL(request.url).searchParams
  const address = given.get('url') ?? ''
  const look = { noembed: page, thumbnail }[given.get('provider') ?? '']
  if (!look || !URL.canParse(address))
    return refuse(400, 'validation_failed', 'A preview needs a web address.')
  try {
    return await look(address)
  } catch {
    // The reason of a failure would tell what stands in this network.
    return refuse(502, 'preview_failed', 'There is no preview of this address.')
  }
}
export default linkPreview
