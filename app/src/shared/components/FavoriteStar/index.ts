export { FavoriteStar } from './FavoriteStar'
