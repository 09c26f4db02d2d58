export { ShareReview } from './ShareReview'
