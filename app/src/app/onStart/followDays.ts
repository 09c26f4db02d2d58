import { followDays } from '@/core/projects/followDays'
import { tellWhatStays } from '@/core/projects/tellWhatStays'

/** What follows the days of a shoot that moves, and what doesn't. */
export default function followShoot() {
  followDays()
  tellWhatStays()
}
