/*
 * Switches the public page of the user's own gear list on or off and says how it stood before. The
 * own house is looked up first, then its catalogue is read, and only then is the new state
 * published. The link and the name shown above the list are answered only when the page is
 * switched on.
 */
import { z } from 'zod'
import { getSelfHouse } from '@/core/rental-houses'
import { publishHouse } from '@/core/rental-houses/publishCatalogues'
import { fetchOwnCatalogues } from '@/data/rental-houses/services/catalogues'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'

export default defineTool({
  title: 'Share the list of own gear',
  description:
    'Switches the public page of what the user owns and rents out on or off, and answers its link. Everybody with the link sees it.',
  input: z.strictObject({ isPublic: z.boolean() }),
  output: z.object({
    isPublic: z.boolean(),
    link: z.string().optional(),
    shownAs: z.string().optional().describe('What others read above the list as the name of the user'),
    before: z.object({ isPublic: z.boolean() }),
  }),
  writes: true,
  isIdempotent: true,
  isOpenWorld: true,
  run: ({ isPublic }, { client, key, origin, account }) =>
    account.read(async () => {
      const house = getSelfHouse()
      if (!house) throw new ToolError('REFUSED', 'The user has no list of own gear.')
      // Must be read before publishing, or "before" would tell the new state. A house without a
      // catalogue counts as not public.
      const known = (await fetchOwnCatalogues(client)).find(({ houseId }) => houseId === house.id)
      const before = { isPublic: known?.publicEnabled === true }
      const own = await publishHouse(key.uid, house, { publicEnabled: isPublic })
      if (!isPublic) return { isPublic, before }
      // Only its owner gives it a name: that link can be guessed.
      return { isPublic, link: `${origin}/rh/${own?.slug ?? own?.token}`, shownAs: house.name, before }
    }),
})
