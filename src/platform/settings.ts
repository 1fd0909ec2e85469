/**
 * What differs between installations. Each value can be given when the app is built or started, as an environment
 * variable under the name that stands here.
 */
const given: Record<string, string | undefined> = import.meta.env ?? process.env; // The stand-in backend runs in Node.

/** Without a host of its own, the app talks to the address it came from. */
const restHost = given.VITE_REST_HOST ?? globalThis.location?.origin ?? '';
const webHost = given.VITE_WEB_HOST ?? restHost;

export const settings = {
  /** Of the app, as people and the backend know it: that of `package.json`, unless another is given. */
  version: given.VITE_APP_VERSION ?? given.PACKAGE_VERSION ?? '',
  /** Scheme and host, such as `https://example.com`. */
  restHost,
  /** Has the pages with the terms, the disclaimer and the privacy policy. */
  webHost,
  /** Where the coach's AI answers. Only a developer's own machine is reached without encryption. */
  voiceHost: given.VITE_VOICE_HOST ?? restHost,
  /** Under which the coach's AI knows the app. */
  voiceAppId: given.VITE_VOICE_APP_ID ?? 'com.example.kestune',
  /** With `yes`, developers read whole questions to the AI in the browser's console, body data included. */
  printsVoiceQuestions: given.VITE_VOICE_PRINT_QUESTIONS === 'yes',
  /** Under which WeChat knows the app. */
  weChatAppId: given.VITE_WECHAT_APP_ID ?? '',
  /** The address by which WeChat comes back to the app. */
  weChatUniversalLink: given.VITE_WECHAT_UNIVERSAL_LINK ?? `${webHost}/app/`,
  /** Where others get the app. Posters carry it as a QR code. */
  downloadAddress: given.VITE_DOWNLOAD_ADDRESS ?? globalThis.location?.origin ?? '',
  /** How to train on a slide board, shown to those who have just bound one. */
  slideBoardVideo: given.VITE_SLIDE_BOARD_VIDEO ?? `${restHost}/media/slide_board.mp4`,
  /** Called from the settings. */
  customerServicePhone: given.VITE_CUSTOMER_SERVICE_PHONE ?? '400-000-0000',
  /** Page of the AI customer service. Without one its floating button isn't shown. */
  aiCustomerService: given.VITE_AI_CUSTOMER_SERVICE ?? '',
  /** Named on the splash as the maker of the AI service. */
  aiDomain: given.VITE_AI_DOMAIN ?? 'ai.example.com',
  /** Known to the backend too. It shows that a request comes from the app; it protects nothing. */
  signatureSalt: given.VITE_SIGNATURE_SALT ?? 'q7Vd2mXkT9sLwB4hZr8NfYc3JpGa6UeR1tKo5QiWx0Mv',
  /** The account that all guests share. Its number also tells a guest from a member. */
  guestPhone: given.VITE_GUEST_PHONE ?? '12345678901',
  guestPassword: given.VITE_GUEST_PASSWORD ?? 'LookAround24',
  /** Of the smart bike's set-up hotspot. */
  hotspotPassword: given.VITE_HOTSPOT_PASSWORD ?? '59371846',
  /** Of the page that the smart bike has in that hotspot. */
  bikePortal: given.VITE_BIKE_PORTAL ?? 'http://192.168.4.1',
};
