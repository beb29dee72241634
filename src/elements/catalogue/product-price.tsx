export { ProductPrice } from '../../pieces/product-price'
