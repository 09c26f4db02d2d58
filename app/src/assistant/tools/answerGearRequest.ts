import { z } from 'zod'
import { hasPrice, pricedLines, sendGearQuote } from '@/core/gear-requests/sendGearQuote'
import { shootDaysOf } from '@/data/gear-requests'
import { getLocale } from '@/i18n'
import { linesOfRequest } from '@/shared/components/gear-requests/requestLines'
import { generateId } from '@/shared/utils/generateId'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { describeGearRequest, needGearRequest } from '../records/gearRequest'

export default defineTool({
  title: 'Answer a gear request',
  description:
    'Sends a quote to somebody who asked to rent gear of the user. They get it by mail at once, and it can’t be taken back: first confirm the recipient, the items and the prices with the user, and name what "get" marks as `notFree` on these days.',
  input: z.strictObject({
    id: z.string(),
    version: z.int().describe('The version that you have read with "get": a newer one is refused'),
    items: z
      .array(z.strictObject({ id: z.string(), pricePerDay: z.number().min(0) }))
      .min(1)
      .describe('Net prices for one unit and day; 0 lends to a connection for free'),
    message: z.string().max(2000).optional(),
  }),
  output: z.looseObject({ id: z.string(), status: z.string() }),
  writes: true,
  isDestructive: true,
  isOpenWorld: true,
  run: ({ id, version, items, message = '' }, { client, account, about }) =>
    account.read(async () => {
      const request = await needGearRequest(id)
      about('gearRequest', id)
      const lines = linesOfRequest(request).filter(({ status }) => status !== 'declined')
      const unknown = items.find((item) => !lines.some((line) => line.id === item.id))
      if (unknown) throw new ToolError('NOT_FOUND', `There is no item "${unknown.id}" in this request.`)
      const rates = Object.fromEntries(items.map((item) => [item.id, item.pricePerDay]))
      const priced = pricedLines(lines, rates, shootDaysOf(request))
      if (!hasPrice(request, lines, rates))
        throw new ToolError('INVALID', 'Name a price for at least one item.')
      const quote = { lines: priced, message, language: getLocale() }
      // No device is here on which the mail could wait.
      const { error, code } = await sendGearQuote(
        { ...request, version },
        quote,
        async (data, recipientEmail) => {
          const body = {
            type: 'gear_quote',
            recipientUid: null,
            recipientEmail,
            data,
            clientToken: generateId(),
          }
          const sent = await client.functions.invoke('send-email-notification', { body })
          if (sent.error)
            throw new ToolError(
              'NOT_MAILED',
              'The quote stands, but its mail did not leave. The user has to tell them.',
            )
        },
      )
      if (error !== null) throw new ToolError(code ?? 'REFUSED', error)
      return describeGearRequest(id)
    }),
})
