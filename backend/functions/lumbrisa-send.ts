import { type Admits, type EdgeFunction, readInput } from '../src/functions/edgeFunction'
import { isPerson } from '../src/functions/isPerson'
import { truncateAddress } from '../src/functions/truncateAddress'

/** The page is open to the public. Its mails reach one address, which the server's settings name. */
export const admits: Admits = 'anybody'

const mostFiles = 60
const longestName = 150
const longestContent = 100_000
const longestFiles = 1_000_000

const fail = (status: number, code: string, error: string) => Response.json({ code, error }, { status })

/** A short text in a single line; braces would be filled in by the mail. */
const line = (value: unknown): string =>
  (typeof value === 'string' ? value : '')
    .replace(/[\p{Cc}{}]+/gu, ' ')
    .trim()
    .slice(0, longestName)

function readFiles(value: unknown): { filename: string; content: string }[] | null {
  if (!Array.isArray(value) || !value.length || value.length > mostFiles) return null
  const files = value.map((file) => ({
    filename: line(file?.filename).replace(/[\\/:*?"<>|]+/g, '_'),
    content: typeof file?.content === 'string' ? file.content : '',
  }))
  const isFine = files.every(({ filename, content }) => filename && content.length <= longestContent)
  return isFine && JSON.stringify(files).length <= longestFiles ? files : null
}

/** Sends the prompts of a shooting day: {directorName, episode, shootDate, generatedAt, turnstileToken, files}. */
const lumbrisaSend: EdgeFunction = async (request, { asService, networkAddress, setting }) => {
  const input = await readInput(request)
  const recipient = setting('LUMBRISA_RECIPIENT')
  if (!recipient) return fail(501, 'not_set_up', 'This server sends no prompts. Save the files instead.')
  const files = readFiles(input.files)
  if (!files) return fail(400, 'validation_failed', 'These files can’t be sent. Save them instead.')
  const secret = setting('CAPTCHA_SECRET')
  if (secret && !(await isPerson(secret, input.turnstileToken, networkAddress)))
    return fail(400, 'captcha_failed', 'The captcha was not accepted. Try again.')
  const [director, episode, day] = [input.directorName, input.episode, input.shootDate].map(line)
  const { data: isQueued, error } = await asService.rpc('queue_prompt_mail', {
    recipient,
    sender_address: truncateAddress(networkAddress),
    subject: ['Lumbrisa', episode, day].filter(Boolean).join(', '),
    text: [director, episode, day, '', ...files.map(({ filename }) => filename)].join('\n').trim(),
    files,
  })
  if (error) return fail(500, 'unexpected_failure', 'The server could not take the mail. Try again.')
  return isQueued
    ? Response.json({ ok: true })
    : fail(429, 'over_email_send_rate_limit', 'Too many mails. Try again in an hour.')
}
export default lumbrisaSend
