import { useMediaQuery } from './useMediaQuery'

/**
 * Whether the page's next step has a bar at the foot of phones and tablets. On a phone that is held sideways, and on pages
 * that are enlarged, it would leave a list no room: there the step is in the menu at the top.
 */
export const useHasDock = (): boolean => useMediaQuery('(min-height: 500px)')
