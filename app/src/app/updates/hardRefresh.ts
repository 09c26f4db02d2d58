import { clearServiceWorkersAndCaches } from '@/data/offline'
import { reloadApp } from '@/shared/utils/reloadApp'

/** Fetches the whole application again. The user's data stays. */
export function hardRefresh(): void {
  void clearServiceWorkersAndCaches().then(() => reloadApp({ hard: true }))
}
