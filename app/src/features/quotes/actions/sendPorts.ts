import type { SendPorts } from '@/core/quotes'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Says what nobody would notice otherwise: the quote is sent, and its mail isn't. */
export const sendPorts: SendPorts = {
  onUnsendable: ({ quoteNumber }) =>
    void showToast({
      type: 'warning',
      persist: true,
      message: translate(
        'quotes.send.noMail',
        '{number} has its number, but the mail could not be sent. Open the quote and send it again.',
        { number: quoteNumber ?? '' },
      ),
    }),
}
