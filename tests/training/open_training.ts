import type { Locator, Page } from '@playwright/test';
import { asMember } from '../sign_in';

/** What journeys steer and watch from outside the app. */
interface Gym {
  /** Standing: their picture stays as it was. A friend stands beside the one who moves. */
  person: 'away' | 'moves' | 'stands' | 'hasFriend';
  cameras: MediaStreamTrack[];
  /** What the coach has said. */
  heard: string[];
  /** Those that play, wherever they are. */
  playingVideos(): number;
  /** To that moment of the lesson; without one, to where the coach moves as the person does just now. */
  jumpTo(seconds?: number): void;
}

declare global {
  var gym: Gym;
}

/** Signs a member in and opens the demo lesson, with a person before the camera and a voice for the coach. */
export async function openTraining(page: Page, phone: string) {
  await page.addInitScript(prepareGym);
  await asMember(page, phone);
  await page.goto('/test');
  return reopenTraining(page);
}

export async function reopenTraining(page: Page) {
  await page.getByRole('button', { name: '/pose_comparison', exact: true }).click();
  return page.locator('[data-layer="/pose_comparison"]');
}

export const press = (place: Locator, name: string | RegExp) => place.getByRole('button', { name }).click();

export const scoreIn = async (training: Locator) =>
  Number(await training.getByText('SCORE', { exact: true }).locator('xpath=following-sibling::span[1]').innerText());

/** Without waiting for the person to stand right, who would end the scan by that, and for the coach to explain. */
export async function startAtOnce(training: Locator) {
  await training.page().evaluate(() => (gym.person = 'away'));
  await press(training, 'Start');
  await press(training, 'Close');
  await training.page().evaluate(() => (gym.person = 'moves'));
  await press(training, /^Skip intro/);
}

/** Runs in the page, before the app. */
export function prepareGym() {
  const videos = new Set<HTMLVideoElement>();
  const { play } = HTMLVideoElement.prototype;
  HTMLVideoElement.prototype.play = function () {
    videos.add(this);
    return play.call(this);
  };
  const isLesson = (video: HTMLVideoElement) => !video.srcObject;
  let filmedSince = 0;
  globalThis.gym = {
    person: 'moves',
    cameras: [],
    heard: [],
    playingVideos: () => [...videos].filter((video) => isLesson(video) && !video.paused).length,
    jumpTo(seconds) {
      const lesson = [...document.querySelectorAll<HTMLVideoElement>('[data-layer="/pose_comparison"] video')];
      // An arm raise takes four seconds, in the lesson from its sixth on.
      const inStep = 10 + (((performance.now() - filmedSince) / 1000) % 4);
      lesson.find(isLesson)!.currentTime = seconds ?? inStep;
    },
  };

  const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
  navigator.mediaDevices.getUserMedia = async (wanted) => {
    const film = document.createElement('video');
    film.srcObject = await open(wanted);
    filmedSince = performance.now();
    await film.play();
    const [canvas, friend] = [0, 1].map(() =>
      Object.assign(document.createElement('canvas'), { width: film.videoWidth, height: film.videoHeight }),
    ) as [HTMLCanvasElement, HTMLCanvasElement];
    const [drawing, drawingOfFriend] = [canvas, friend].map((one) => one.getContext('2d')!);
    const stream = canvas.captureStream(20);
    const [camera] = stream.getVideoTracks();
    gym.cameras.push(camera!);
    const pictures = {
      away: () => drawing!.fillRect(0, 0, canvas.width, canvas.height),
      moves() {
        drawing!.drawImage(film, 0, 0);
        drawingOfFriend!.drawImage(film, 0, 0);
      },
      stands: () => drawing!.drawImage(canvas, 0, 0), // Else no picture would come.
      hasFriend() {
        const [half, height] = [canvas.width / 2, canvas.height];
        drawing!.drawImage(film, half / 2, 0, half, height, 0, 0, half, height);
        drawing!.drawImage(friend, half / 2, 0, half, height, half, 0, half, height);
      },
    };
    const drawn = setInterval(() => {
      if (camera!.readyState === 'ended') clearInterval(drawn);
      else pictures[gym.person]();
    }, 50);
    return stream;
  };

  // Browsers for tests have no voices.
  class Line {
    onend?: () => void;
    constructor(readonly text: string) {}
  }
  const voices = ['en-GB', 'zh-CN'].map((lang) => ({ lang, localService: true }));
  const speak = (line: Line) => {
    gym.heard.push(line.text);
    setTimeout(() => line.onend?.(), 300);
  };
  Object.defineProperties(window, {
    SpeechSynthesisUtterance: { value: Line },
    speechSynthesis: { value: { getVoices: () => voices, speak, cancel() {} } },
  });
}
