import { isJsonMap, type JsonMap, mapsIn, textIn } from '../platform/json_fields';

// What goes over the connection to the coach's AI. Both sides send texts that hold JSON; bytes are the coach's speech.

const version = 1;

/** What the app asks the AI to look at. */
export interface VoiceAnalyzeRequest {
  readonly scene: string;
  readonly intent: string;
  readonly context: JsonMap;
  readonly userText: string;
  readonly language: string;
  readonly locale: string;
  readonly outputLanguage: string;
}

/** What came of it. */
export interface VoiceAnalyzeResult {
  readonly requestId: string;
  readonly status: string;
  readonly text?: string | undefined;
  readonly error?: string | undefined;
}

/** A message from the backend. Fields that it left out are undefined, or have the value that stands for that. */
export type VoiceMessage =
  | { type: 'connected'; sessionId: string | undefined; capabilities: string[] }
  | { type: 'interrupt' }
  | { type: 'update_dialogue'; role: string; content: string; requestId: string | undefined }
  | { type: 'analyze_result'; requestId: string; status: string; text: string | undefined }
  | { type: 'session_end'; reason: string; source: string | undefined; message: string | undefined }
  | {
      type: 'client_action';
      actions: string[];
      ack: string | undefined;
      ackMode: string | undefined;
      source: string | undefined;
    }
  | { type: 'error'; code: string; message: string | undefined; requestId: string | undefined };

export function envelope(type: string, data: JsonMap, now: number, id?: string): JsonMap {
  const ts = new Date(now).toISOString();
  return { v: version, type, ...(id && { id }), ts, data: { ...data, timestamp: ts } };
}

export function analyzeData(request: VoiceAnalyzeRequest, requestId: string): JsonMap {
  const { scene, intent, context, userText, language, locale, outputLanguage } = request;
  return {
    request_id: requestId,
    scene,
    intent,
    ...(language && { language }),
    ...(locale && { locale }),
    ...(outputLanguage && { output_language: outputLanguage }),
    context: language && context.language == null ? { ...context, language } : context,
    ...(userText && { user_text: userText }),
  };
}

export function sceneData(scene: string, context: JsonMap): JsonMap {
  return { scene, ...(Object.keys(context).length > 0 && { context }) };
}

/** How far the coach's speech has been played. It goes without an envelope. */
export function playbackStatus(status: string, queueSize: number, now: number): JsonMap {
  return { type: 'playback_status', status, queue_size: queueSize, timestamp: new Date(now).toISOString() };
}

const readers: Record<string, (data: JsonMap) => VoiceMessage> = {
  connected: (data) => ({
    type: 'connected',
    sessionId: text(data.session_id),
    capabilities: Array.isArray(data.capabilities) ? data.capabilities.map(textIn) : [],
  }),
  interrupt: () => ({ type: 'interrupt' }),
  update_dialogue: (data) => ({
    type: 'update_dialogue',
    role: textIn(data.role),
    content: textIn(data.content),
    requestId: text(data.request_id),
  }),
  analyze_result: (data) => ({
    type: 'analyze_result',
    requestId: textIn(data.request_id),
    status: text(data.status) ?? 'error',
    text: text(data.text),
  }),
  session_end: (data) => ({
    type: 'session_end',
    reason: text(data.reason) ?? 'user_stop',
    source: text(data.source),
    message: text(data.message),
  }),
  client_action: (data) => ({
    type: 'client_action',
    actions: actionsIn(data),
    ack: text(data.ack),
    ackMode: text(data.ack_mode) ?? text(data.ackMode),
    source: text(data.source),
  }),
  error: (data) => ({
    type: 'error',
    code: text(data.code) ?? 'UNKNOWN',
    message: text(data.message),
    requestId: text(data.request_id),
  }),
};

/** One frame may hold several lines of a dialogue. Gives nothing for a kind of message that the app doesn't know. */
export function readMessages({ type, data }: JsonMap): VoiceMessage[] | undefined {
  const kind = textIn(type);
  const read = Object.hasOwn(readers, kind) ? readers[kind]! : undefined;
  if (kind === 'update_dialogue') return (Array.isArray(data) ? mapsIn(data) : mapsIn([data])).map(read!);
  return read && [read(isJsonMap(data) ? data : {})];
}

function actionsIn({ actions, name }: JsonMap): string[] {
  const given = Array.isArray(actions) ? actions : [];
  const names = given.map((action: unknown) => {
    if (isJsonMap(action)) return textIn(action.name).trim();
    return typeof action === 'string' ? action.trim() : '';
  });
  const found = names.filter(Boolean);
  return found.length > 0 ? found : [textIn(name).trim()].filter(Boolean);
}

/** Numbers count as their text. */
const text = (value: unknown) => (value == null ? undefined : textIn(value));
