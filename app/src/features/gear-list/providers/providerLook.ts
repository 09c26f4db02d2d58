import { createContext, useContext } from 'react'
import { colorForKey, providerColorSeed, providerColors } from '@/data/projects'
import type { ProviderAssignment } from '@/types'

/** The place of the provider's colour in the palette, from 1. */
export const providerColorOf = (assignment: ProviderAssignment): number =>
  (providerColors as readonly string[]).indexOf(colorForKey(providerColorSeed(assignment))) + 1

/** Names a provider as its own record is called now. */
export const ProviderNameContext = createContext<(assignment: ProviderAssignment) => string>(() => '')

export const useProviderName = () => useContext(ProviderNameContext)
