import { arrow, car, child, cloud, house, pirogue, sun } from './figures';
import { across, arc, circle, down, lines, oval, rect, times, triangle, zigzag } from './pen';
import type { PupilSheet } from './pupilSheet';

export const middleSection = {
  'ms-pluie': {
    title: 'La pluie tombe',
    instruction: "Pars du nuage et descends tout droit jusqu'au sol.",
    draw(pen) {
      pen.thick(across(0, 15.5, 18));
      times(4, (index) => {
        const x = 0.4 + 4.4 * index;
        pen.line(cloud(x, 0.5, 4));
        for (const drop of [1, 2, 3]) {
          pen.dot(x + drop, 3.3);
          pen.dotted(down(x + drop, 3.3, 12));
        }
      });
    },
  },
  'ms-formes-pareilles': {
    title: 'Les deux pareils',
    instruction: 'Entoure les deux dessins pareils de chaque ligne.',
    draw(pen) {
      const middle = (place: number) => 2.25 + 4.5 * place;
      times(16, (index) => pen.line(rect(4.5 * (index % 4), 4.8 * Math.floor(index / 4), 4.5, 4.8)));
      [4, 8, 4, 6].forEach((rays, place) => pen.line(...sun(middle(place), 2.4, 0.9, rays)));
      ['p', 'pf', '', 'pf'].forEach((parts, place) => {
        const x = middle(place) - 1.3;
        pen.line(...house(x, 5.2, 2.6));
        if (parts.includes('p')) pen.line(rect(x + 0.35, 7.7, 0.8, 1.4));
        if (parts.includes('f')) pen.line(rect(x + 1.5, 7.2, 0.7));
      });
      [0, -90, 180, 0].forEach((degrees, place) => pen.line(...arrow(middle(place), 12, 2.8, degrees)));
      [1, 3, 2, 3].forEach((dots, place) => {
        pen.line(circle(middle(place), 16.8, 1.5));
        times(dots, (dot) => pen.fill(circle(middle(place) + 0.8 * (dot - (dots - 1) / 2), 16.8, 0.2)));
      });
    },
  },
  'ms-nappe-de-fete': {
    title: 'La nappe de fête',
    instruction: 'Continue le décor : un rond, un trait, un rond, un trait.',
    draw: (pen) =>
      times(4, (line) => {
        const y = 0.5 + 4.8 * line;
        pen.line(rect(0.5, y, 17, 3));
        times(12, (place) => {
          const x = 1.3 + 1.4 * place;
          if (place > 3) pen.dot(x, y + 1.5);
          else pen.line(place % 2 ? down(x, y + 0.9, 1.2) : circle(x, y + 1.5, 0.55));
        });
      }),
  },
  'ms-dents-du-crocodile': {
    title: 'Les dents du crocodile',
    instruction: 'Monte, descends : dessine des dents bien pointues.',
    draw: (pen) =>
      times(3, (mouth) => {
        const y = 1.5 + 6 * mouth;
        const teeth = zigzag(2, y + 0.3, 15.6, 2.4, 8);
        pen.line(across(1.8, y, 16), across(1.8, y + 3, 16), arc(1.8, y + 1.5, 1.5, 1.5, 90, 270));
        pen.fill(circle(1.3, y + 0.9, 0.22));
        if (mouth === 0) pen.dotted(teeth);
        if (mouth === 1) teeth.forEach(([x, tip]) => pen.dot(x, tip));
      }),
  },
  'ms-autant-de-mangues': {
    title: 'Autant de mangues',
    instruction: 'Dessine autant de mangues dans le panier vide.',
    draw: (pen) =>
      [2, 4, 3, 5].forEach((mangoes, line) => {
        const y = 0.8 + 4.9 * line;
        for (const x of [4.5, 13.5]) pen.line(arc(x, y, 3, 3.2, 0, 180), across(x - 3, y, 6));
        times(mangoes, (index) => {
          const below = index > 2;
          const places = below ? mangoes - 3 : Math.min(3, mangoes);
          const x = 4.5 + 1.6 * ((below ? index - 3 : index) - (places - 1) / 2);
          pen.line(oval(x, y + (below ? 2.1 : 0.9), 0.65, 0.45));
        });
      }),
  },
  'ms-trois-formes': {
    title: 'Rond, carré, triangle',
    instruction: 'Colorie les ronds en rouge, les carrés en bleu et les triangles en jaune.',
    draw(pen) {
      pen.line(circle(2, 0.8, 0.6), rect(7.4, 0.2, 1.2), triangle(13.2, 0.2, 1.3, 1.2));
      ['rouge', 'bleu', 'jaune'].forEach((colour, place) => pen.word(colour, 3.7 + 5.8 * place, 0.8));
      pen.line(triangle(3, 5, 8, 4.5), rect(3.5, 9.5, 7), rect(4.5, 11, 2), rect(8, 11, 2), circle(15, 5, 1.7));
      for (const x of [0, 11.5, 14.7]) pen.line(triangle(x, 12.5, 3, 4));
      pen.line(circle(8.5, 18.2, 1));
    },
  },
  'ms-collier-de-perles': {
    title: 'Le collier',
    instruction: 'Continue le collier : un rouge, un bleu.',
    draw: (pen) =>
      times(3, (line) => {
        const y = 2.5 + 6 * line;
        const heightAt = (x: number) => y + 2.2 * Math.sin((Math.PI * x) / 18);
        pen.line(Array.from({ length: 37 }, (_, index) => [index / 2, heightAt(index / 2)]));
        times(10, (bead) => {
          const x = 1.1 + 1.755 * bead;
          pen.fill(circle(x, heightAt(x), 0.75), '#ffffff');
          pen.line(circle(x, heightAt(x), 0.75));
          if (bead < 4) pen.word(bead % 2 ? 'B' : 'R', x, heightAt(x), 18);
        });
      }),
  },
  'ms-chemin-de-la-voiture': {
    title: 'La route de la maison',
    instruction: "Pars de la voiture et va jusqu'à la maison sans lever la craie.",
    draw: (pen) =>
      times(4, (line) => {
        const y = 0.8 + 5.2 * line;
        car(pen, 0, y + 0.6);
        pen.line(...house(15.2, y - 0.4, 2.6));
        pen.dot(5.6, y + 2);
        if (line < 2) pen.dotted(across(5.6, y + 2, 9.2));
      }),
  },
  'ms-ponts-sur-la-riviere': {
    title: 'Les pierres de la rivière',
    instruction: "Saute d'une pierre à l'autre avec ton crayon : monte, tourne, descends.",
    draw: (pen) =>
      times(3, (line) => {
        const y = 4.5 + 6.5 * line;
        times(7, (stone) => {
          const x = 1.2 + 2.6 * stone;
          pen.line(oval(x, y, 0.75, 0.4));
          if (stone < 6 && line < 2 && (line === 0 || stone < 2)) pen.dotted(arc(x + 1.3, y - 0.4, 1.3, 2.2, 180, 360));
        });
        const ripples = (index: number) =>
          arc(1.5 + index, y + 1.1, 0.5, 0.25, index % 2 ? 180 : 0, index % 2 ? 360 : 180);
        times(16, (index) => pen.line(ripples(index)));
      }),
  },
  'ms-vagues-de-la-lagune': {
    title: 'La pirogue sur la lagune',
    instruction: "Ton pinceau monte et descend sans s'arrêter, comme l'eau.",
    draw(pen) {
      pirogue(pen, 4.5, 5.5);
      times(4, (line) => {
        const y = 8 + 3.6 * line;
        const wave = Array.from({ length: 109 }, (_, index): [number, number] => {
          const x = index / 6;
          return [x, y + 0.9 * Math.sin((Math.PI * x) / 1.8)];
        });
        pen.dot(0, y);
        if (line < 2) pen.dotted(line === 0 ? wave : wave.slice(0, 44));
      });
    },
  },
  'ms-fumee-du-foyer': {
    title: 'La fumée du foyer',
    instruction: 'La fumée tourne et monte. Fais de grandes boucles sans lever la craie.',
    draw: (pen) =>
      [4.5, 13.5].forEach((x, place) => {
        for (const side of [-1, 1]) pen.line(oval(x + 2.8 * side, 19.8, 1.2, 0.9));
        pen.line(arc(x, 16.8, 2.8, 2.2, 0, 180), across(x - 3, 16.8, 6), arc(x, 16.8, 2.4, 0.9, 180, 360));
        for (const flame of [x - 1, x, x + 1]) pen.line(lines(flame - 0.4, 20.5, flame, 19.4, flame + 0.4, 20.5));
        pen.dot(x, 15);
        const loops = Array.from({ length: 181 }, (_, index): [number, number] => {
          const turn = (Math.PI * index) / 20;
          return [x + 1.5 * Math.sin(turn), 13.6 + 1.4 * Math.cos(turn) - index / 17];
        });
        if (place === 0) pen.dotted(loops);
      }),
  },
  'ms-feux': {
    title: 'Les feux',
    instruction: "Rouge : je m'arrête. Vert : je regarde, puis je passe. Colorie les feux.",
    draw: (pen) =>
      [false, true].forEach((green, index) => {
        const y = 0.5 + 10.3 * index;
        pen.line(rect(3, y, 4, 9), circle(5, y + 2.4, 1.6), circle(5, y + 6.6, 1.6));
        pen.word(green ? 'vert' : 'rouge', 5, y + (green ? 6.6 : 2.4));
        child(pen, 12, y + 3.5, green);
        pen.line(across(9, y + 8.5, 6));
      }),
  },
  'ms-drapeau': {
    title: 'Mon drapeau',
    instruction: 'Colorie le drapeau : orange près du mât, blanc au milieu, vert au bout.',
    draw(pen) {
      pen.thick(down(1.5, 1, 18));
      ['orange', 'blanc', 'vert'].forEach((colour, band) => {
        pen.line(rect(1.5 + 5 * band, 1, 5, 10));
        pen.word(colour, 4 + 5 * band, 11.8, 16);
      });
    },
  },
} satisfies Readonly<Record<string, PupilSheet>>;
