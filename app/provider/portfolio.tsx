export { PortfolioScreen as default } from '@/areas/provider-tools/portfolio/PortfolioScreen';
