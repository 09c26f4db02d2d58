import { z } from 'zod'
import { defineTool } from '../defineTool'
import { namesOfKinds } from '../records/kinds'

export default defineTool({
  title: 'Account status',
  description: 'Tells whether the Kelvora account is connected, and what this key may do.',
  input: z.object({}),
  output: z.looseObject({
    connected: z.boolean(),
    access: z.string(),
    opens_records: z.boolean().describe('Whether the user lets this key read their records'),
    locked: z.array(z.string()).describe('Kinds of records that only the password of the user opens'),
  }),
  async run(_, { client, account }) {
    const { data } = await client.rpc('get_account_status').throwOnError()
    if (data.opens_records) await account.read(() => {})
    return { ...data, locked: namesOfKinds(account.lockedKinds()) }
  },
})
