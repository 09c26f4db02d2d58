import { whileSharing } from '@/core/collab'

/** Only people who share projects hand in costs, or answer to them. */
export default function startExpenses(): void {
  whileSharing(async (uid) => (await import('./crew/followHandedIn')).followHandedIn(uid))
}
