import { useNavigate } from 'react-router'
import { eventBus } from '@/shared/services/eventBus'
import { hasQuickSearch } from '../collected'
import { isPageBuilt } from './navigation'

const hasSearchPage = isPageBuilt('/search')

/** Opens the search from anywhere; null while there is none. */
export function useSearchOffer(): (() => void) | null {
  const navigate = useNavigate()
  if (hasQuickSearch) return () => eventBus.publish('quick-search:open')
  if (hasSearchPage) return () => void navigate('/search')
  return null
}
