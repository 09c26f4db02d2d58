import { followDays } from '@/core/projects/followDays'

export default followDays
