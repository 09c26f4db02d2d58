import type { MailKinds } from '@/core/mail'
import { isTakenBack, noteMailed } from './mail/noteMailed'

export const mailKinds: MailKinds = {
  callSheet: { isObsolete: async (entry) => isTakenBack(entry), noteSent: noteMailed },
}
