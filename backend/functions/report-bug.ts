/*
 * Checks a report from the request, rebuilds it from known fields, and hands the report, the mail
 * about it and the pictures to the database in one call. Nothing is passed on unless the id,
 * subject, description, length and pictures all hold. The database's answer then decides between a
 * receipt and a refusal for too many reports.
 */
import { type Admits, type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'
import { truncateAddress } from '../src/functions/truncateAddress'

/** People without an account find faults, too. The mail reaches one address, which the server's settings name. */
export const admits: Admits = 'anybody'

const longestText = 20_000
const longestPicture = 700_000
const mostPictures = 3
const uuid = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i
const picture = /^data:image\/(jpeg|png|webp);base64,([A-Za-z\d+/]+=*)$/

const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
/**
 * Runs of control characters, line breaks among them, become one space, so a subject or a name
 * stays on one line of the mail.
 */
const line = (value: unknown) =>
  text(value)
    .replace(/\p{Cc}+/gu, ' ')
    .slice(0, 200)

/**
 * An empty list and null differ: without an array there are simply no pictures, but one bad
 * picture, or a fourth, gives null and refuses the whole report.
 */
function readPictures(value: unknown): { filename: string; content: string; encoding: 'base64' }[] | null {
  if (!Array.isArray(value)) return []
  const files = value.map((file, index) => {
    // Whatever is no such data URL leaves the content empty, which the check below catches. A
    // first entry of `data:image/png;base64,iVBO` becomes picture-1.png with the content iVBO.
    const [, type, content = ''] = picture.exec(text(file?.data)) ?? []
    return { filename: `picture-${index + 1}.${type}`, content, encoding: 'base64' as const }
  })
  // The limit counts base64 characters, four for three bytes: 700,000 of them are about 525,000
  // bytes of picture.
  const isFine = files.every(({ content }) => content && content.length <= longestPicture)
  return isFine && files.length <= mostPictures ? files : null
}

/** Takes a fault or a wish: {id, kind, subject, description, steps_to_reproduce, system_info, recent_reports, screenshots, user_name, user_email}. */
const reportBug: EdgeFunction = async (request, { asService, networkAddress, setting }) => {
  const input = await readInput(request)
  const files = readPictures(input.screenshots)
  const subject = line(input.subject)
  const description = text(input.description)
  const steps = text(input.steps_to_reproduce)
  const isFine =
    files &&
    uuid.test(text(input.id)) &&
    subject &&
    description &&
    description.length + steps.length <= longestText
  if (!isFine) return refuse(400, 'validation_failed', 'The report is not complete, or too long.')
  const info = input.system_info && typeof input.system_info === 'object' ? input.system_info : {}
  const recent = Array.isArray(input.recent_reports) ? input.recent_reports.slice(-50) : []
  const report = {
    id: input.id,
    kind: input.kind === 'wish' ? 'wish' : 'fault',
    subject,
    description,
    steps_to_reproduce: steps || null,
    system_info: info,
    recent_reports: recent,
    screenshot_count: files.length,
  }
  const from = [line(input.user_name), line(input.user_email)].filter(Boolean).join(', ')
  const body = [
    from && `From: ${from}`,
    description,
    steps && `Steps:\n${steps}`,
    JSON.stringify(info, null, 2),
    ...recent.map((entry) => JSON.stringify(entry)),
  ]
  const { data: isTaken, error } = await asService.rpc('receive_bug_report', {
    report,
    sender_address: truncateAddress(networkAddress),
    recipient: setting('SUPPORT_ADDRESS') ?? null,
    // What people type in braces stays so.
    mail: { subject: `${report.kind}: ${subject}`, text: '{body}', body: body.filter(Boolean).join('\n\n') },
    files,
  })
  if (error) return refuseLike(error)
  // Without an error, a falsy answer still means that the report was not taken.
  return isTaken
    ? Response.json({ received: true })
    : refuse(429, 'over_request_rate_limit', 'Too many reports. Try again in an hour.')
}
export default reportBug
