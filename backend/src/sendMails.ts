import { openDatabase } from './database/database'
import { createSender } from './mail/outbox'

const { DATABASE_URL: url, SMTP_URL: smtpUrl, PUBLIC_ORIGIN: publicOrigin } = process.env
try {
  if (!url || !smtpUrl || !publicOrigin)
    throw new Error('Set DATABASE_URL, SMTP_URL and PUBLIC_ORIGIN. The local server sends its mails itself.')
  const database = await openDatabase({ url })
  const { sent, failed } = await createSender(smtpUrl, publicOrigin)(database).finally(database.close)
  console.log(`${sent} mails sent, ${failed} failed`)
  if (failed) process.exitCode = 1
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
