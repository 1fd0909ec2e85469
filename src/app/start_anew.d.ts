/** Loads the app from a new address, of which networks have no old copy. It stands in `index.html`, to work when all else is missing. */
declare const startAnew: () => void;
