/** Devices that answer without any hardware: the app was opened with `?devices=simulated`. */
export const isSimulated = new URLSearchParams(location.search).get('devices') === 'simulated';
