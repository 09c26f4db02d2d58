import { createContext, useContext } from 'react'
import { colorForProvider, dotColor, type ProjectProviderColors, providerIdentity } from '@/data/projects'
import type { StatusLevel } from '@/shared/components'
import type { ProviderAssignment } from '@/types'

export interface RequestLook {
  /** Missing where a colleague of a shared project may have asked: only they and the owner know. */
  level?: StatusLevel
  text: string
  /** Missing as long as nobody has asked the provider. */
  requestId?: string
  /** Only connections can be asked, and its owner is none. */
  isOutOfReach?: boolean
  /** Units that the row needs beyond what was asked for, or on other days. */
  left?: number
  /** It was agreed for some of the days alone. */
  isForSomeDays?: boolean
}

export interface ProviderLook {
  /** Names a provider as its own record is called now. */
  nameOf: (assignment: ProviderAssignment) => string
  /** The place of the provider's colour in the palette, from 1; grey for who supplies nothing yet. */
  colorOf: (assignment: Partial<ProviderAssignment>) => number | string
  /** What has become of the request for it; missing where nobody has to be asked. */
  requestOf?: (assignment: ProviderAssignment) => RequestLook | undefined
  /** Says that own gear was lost or broken, or who else has it on the same days; missing where all is well. */
  clashOf?: (assignment: ProviderAssignment) => string | undefined
  /** The colour that a new assignment remembers. */
  newColorOf: (provider: Partial<ProviderAssignment>) => string
}

export const makeProviderColors = (
  colors: ProjectProviderColors,
  uid: string | null | undefined,
): Omit<ProviderLook, 'nameOf'> => ({
  colorOf: (assignment) => {
    const color = colors.get(providerIdentity(assignment, uid))
    return color ? dotColor(color) : 'var(--v2-border-strong)'
  },
  newColorOf: (provider) => colorForProvider(colors, provider, uid),
})

export const ProviderLookContext = createContext<ProviderLook>({
  nameOf: () => '',
  ...makeProviderColors(new Map(), null),
})

export const useProviderLook = () => useContext(ProviderLookContext)
