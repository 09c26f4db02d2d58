export { deleteAsset, isPurchaseOf, noteOnGear, saveAsset } from './editAssets'
export { type AfaPlan, planAfa, postAfa } from './postAfa'
