// Every exercise as two postures. A posture says where hips, hands and feet are and how far the trunk leans (degrees,
// forwards is right); elbows and knees follow from bones of fixed length. The floor is at y 94, a posture 100 wide.
//
//   c hips   t lean   m hand   p ankle   m2, p2 the far ones, where they differ
//   codo, rodilla: -1 or 1, the side to which they bend   cabeza: its own lean   pie, pie2: where the toes point
//   en: what stands there or is held; a name alone is held in the hand

const DE_PIE = { c: [50, 53.5], t: 0, p: [50, 92] };
/**
 * Ankle to shoulder along a straight body: shin 19, thigh 20 and trunk 25, the bone lengths of
 * which dibuja.mjs keeps its own copies. They have to change together. Were this longer than the
 * bones, `miembro` in dibuja.mjs would stop the leg short of the ankle given here; were it
 * shorter, the knee would bend and the body would no longer lie in one line.
 */
const LARGO = 64;
/**
 * Hips to shoulder, the share of the 64 that is not leg; the other 39 are thigh and shin.
 * dibuja.mjs goes its own TRONCO from the hips along the lean to find the shoulder, so with
 * another number here the drawn shoulder would miss the height that `recto` was asked for.
 */
const TRONCO = 25;

/** The whole body in one line from the ankle to a shoulder at that height; `lado` is where the head points. */
function recto([x, y], alto, lado) {
  // How far the shoulder is above the ankle. y grows downwards, so the smaller number is the
  // higher point: ankle 88 and shoulder 67 give 21. It has to stay within 64, since beyond that
  // the root below is of a negative number, and the lean and the x of the hips become NaN.
  const dy = y - alto;
  // The body is the long side of a right triangle, so its width follows from its height: with dy
  // 21 it is the root of 4096 - 441, about 60.5, and the shoulder comes to x 18 + 60.5 = 78.5. A
  // lower shoulder moves further out: at height 82 dy is 6 and dx about 63.7. A `lado` of -1 turns
  // the body to the left, as in remo_invertido.
  const dx = Math.sqrt(LARGO ** 2 - dy ** 2) * lado;
  // The hips lie on the same line, 39/64 or about 0.61 of the way from ankle to shoulder. In the
  // first posture of flexiones that puts them at x 18 + 36.8 = 54.8 and y 88 - 12.8 = 75.2.
  const parte = (LARGO - TRONCO) / LARGO;
  // Gives hips, lean and ankle alone; the posture that spreads it adds hand, toes and things. The
  // lean counts from upright and not from the x axis, hence dx comes first in atan2: 0 is
  // standing, 90 lying with the head to the right, below 0 to the left. With 60.5 and 21 it is
  // about 71 degrees. Hips and ankle end up 39 apart, the full length of the leg, so the knee is
  // drawn all but straight.
  return {
    c: [x + dx * parte, y - dy * parte],
    t: (Math.atan2(dx, dy) * 180) / Math.PI,
    p: [x, y],
  };
}

/**
 * A line as `deLado` in dibuja.mjs reads it: the name of the thing, then what its drawing function
 * takes. The numbers are x and y by turns, so `linea(12, 62, 34, 86, 48, 88)` is one stroke
 * through three points; a last x without its y would be dropped. Things in this form stand where
 * their numbers say and do not follow the hand, so a band has to repeat the hand's place, as
 * `linea(6, 37, 60, 38)` does for `m: [60, 38]`.
 */
const linea = (...puntos) => ['linea', ...puntos];
/**
 * The bench of both flat presses: a top at y 72 from x 14 to 60, and two legs down to the floor at
 * 94. It is a list of three things, so it goes into `en` with a spread; put in whole, its first
 * line would be looked up as a name in COSAS and the drawing would throw.
 */
const BANCO = [linea(14, 72, 60, 72), linea(20, 72, 20, 94), linea(54, 72, 54, 94)];
/**
 * Lean -90 lays the trunk flat with the head to the left: from the hips at x 55 the shoulder comes
 * to x 30, both at y 66, a little above the bench top at 72. Hips and ankle are about 31.6 apart,
 * less than the 39 of the leg, so the knee bends, to about (74, 73), and the shin stands nearly
 * upright.
 */
const TUMBADO = { c: [55, 66], t: -90, p: [73, 92] };

/**
 * The keys are the ids in public/data/ejercicios.json: dibuja.mjs goes through those and throws at
 * one without postures here, while a key without an exercise is not drawn. The postures of a key
 * stand side by side in one SVG, in this order. In `{ ...DE_PIE, t: 4 }` the base comes first, so
 * that what follows replaces it. With `frente`, `m` is how far each hand is from the middle at x
 * 50, and its height: [14, 55] sends the hands towards x 36 and 64, while hips and feet stay
 * fixed.
 */
export const POSES = {
  sentadilla_barra: [
    { ...DE_PIE, t: 4, m: [46, 31], codo: -1, en: ['disco'] },
    { c: [33, 73], t: 38, m: [43, 57], p: [50, 92], codo: -1, en: ['disco'] },
  ],
  sentadilla_goblet: [
    { ...DE_PIE, m: [59, 37], en: ['pesaV'] },
    { c: [36, 74], t: 22, m: [55, 60], p: [50, 92], en: ['pesaV'] },
  ],
  sentadilla_cuerpo: [
    { ...DE_PIE, m: [53, 54] },
    { c: [34, 73], t: 32, m: [73, 50], p: [50, 92] },
  ],
  prensa: [
    {
      ...{ c: [38, 78], t: -48, m: [44, 88], p: [58, 60], pie: -120 },
      en: [linea(12, 62, 34, 86, 48, 88), linea(50, 50, 68, 72), linea(60, 61, 92, 36)],
    },
    {
      ...{ c: [38, 78], t: -48, m: [44, 88], p: [70, 55], pie: -120 },
      en: [linea(12, 62, 34, 86, 48, 88), linea(62, 45, 80, 67), linea(72, 56, 92, 41)],
    },
  ],
  sentadilla_banda: [
    { ...DE_PIE, m: [58, 33], en: [linea(55, 93, 58, 33)] },
    { c: [34, 73], t: 30, m: [55, 56], p: [50, 92], en: [linea(55, 93, 55, 56)] },
  ],
  zancada: [
    { ...DE_PIE, m: [52, 54] },
    { c: [46, 70], t: 2, m: [47, 70], p: [68, 92], p2: [20, 87], pie2: 60 },
  ],
  bulgara: [
    {
      c: [54, 55],
      t: 4,
      m: [56, 55],
      p: [58, 92],
      p2: [26, 67],
      pie2: 170,
      en: [linea(8, 72, 34, 72), linea(14, 72, 14, 94), linea(28, 72, 28, 94)],
    },
    {
      c: [46, 72],
      t: 10,
      m: [50, 72],
      p: [58, 92],
      p2: [26, 67],
      pie2: 170,
      en: [linea(8, 72, 34, 72), linea(14, 72, 14, 94), linea(28, 72, 28, 94)],
    },
  ],
  extension_cuadriceps: [
    {
      c: [36, 64],
      t: -10,
      m: [40, 68],
      p: [54, 83],
      en: [linea(26, 38, 30, 70, 54, 70), linea(40, 70, 40, 94), ['punto', 60, 81, 4]],
    },
    {
      c: [36, 64],
      t: -10,
      m: [40, 68],
      p: [74.5, 61],
      pie: -60,
      en: [linea(26, 38, 30, 70, 54, 70), linea(40, 70, 40, 94), ['punto', 73, 55, 4]],
    },
  ],
  curl_femoral: [
    {
      c: [50, 62],
      t: 90,
      m: [82, 76],
      p: [11.5, 62],
      pie: 120,
      en: [linea(30, 68, 90, 68), linea(38, 68, 38, 94), linea(80, 68, 80, 94), ['punto', 14, 56, 4]],
    },
    {
      c: [50, 62],
      t: 90,
      m: [82, 76],
      p: [30, 43],
      pie: -150,
      en: [linea(30, 68, 90, 68), linea(38, 68, 38, 94), linea(80, 68, 80, 94), ['punto', 24, 46, 4]],
    },
  ],
  nordico: [
    {
      c: [40, 71.5],
      t: 0,
      m: [52, 56],
      p: [20, 90],
      pie: 180,
      en: [['punto', 20, 84, 4], linea(8, 84, 20, 84), linea(8, 84, 8, 94)],
    },
    {
      c: [55.5, 79.5],
      t: 55,
      m: [88, 82],
      p: [20, 90],
      pie: 180,
      en: [['punto', 20, 84, 4], linea(8, 84, 20, 84), linea(8, 84, 8, 94)],
    },
  ],
  peso_muerto: [
    { c: [32, 69], t: 60, m: [54, 82], p: [48, 92], en: ['disco'] },
    { ...DE_PIE, m: [55, 53], en: ['disco'] },
  ],
  peso_muerto_rumano: [
    { ...DE_PIE, m: [55, 53], en: ['pesa'] },
    { c: [37, 56], t: 76, m: [59, 75], p: [50, 92], en: ['pesa'] },
  ],
  hip_thrust: [
    {
      c: [47, 83],
      t: -42,
      m: [50, 74],
      p: [72, 92],
      en: [['disco', 50, 74], linea(8, 72, 32, 72), linea(12, 72, 12, 94), linea(28, 72, 28, 94)],
    },
    {
      c: [54, 67],
      t: -92,
      m: [54, 59],
      p: [72, 92],
      en: [['disco', 54, 59], linea(8, 72, 32, 72), linea(12, 72, 12, 94), linea(28, 72, 28, 94)],
    },
  ],
  puente_gluteo: [
    { c: [50, 90], t: -90, m: [48, 92], p: [72, 92] },
    { c: [53, 78], t: -118, cabeza: -92, m: [56, 93], p: [74, 92] },
  ],
  kb_swing: [
    { c: [34, 58], t: 64, m: [39, 66], p: [50, 92], en: [['kettlebell', 34, 73]] },
    { ...DE_PIE, m: [75, 33], en: [['kettlebell', 82, 33]] },
  ],
  gemelo_pie: [
    {
      c: [47, 54],
      t: 0,
      m: [72, 40],
      p: [46, 92.5],
      pie: -20,
      en: [linea(76, 0, 76, 94), linea(51, 94, 51, 91, 76, 91)],
    },
    {
      c: [48, 44],
      t: 0,
      m: [72, 32],
      p: [48, 82.5],
      pie: 50,
      en: [linea(76, 0, 76, 94), linea(51, 94, 51, 91, 76, 91)],
    },
  ],
  press_banca: [
    { ...TUMBADO, m: [36, 57], en: [['disco', 36, 57], ...BANCO] },
    { ...TUMBADO, m: [32, 40], en: [['disco', 32, 40], ...BANCO] },
  ],
  press_mancuernas: [
    { ...TUMBADO, m: [37, 57], en: ['pesa', ...BANCO] },
    { ...TUMBADO, m: [32, 40], en: ['pesa', ...BANCO] },
  ],
  press_inclinado: [
    {
      c: [50, 71],
      t: -50,
      m: [41, 48],
      p: [70, 92],
      en: ['pesa', linea(20, 50, 44, 76, 62, 76), linea(50, 76, 50, 94), linea(28, 60, 28, 94)],
    },
    {
      c: [50, 71],
      t: -50,
      m: [37, 29.5],
      p: [70, 92],
      en: ['pesa', linea(20, 50, 44, 76, 62, 76), linea(50, 76, 50, 94), linea(28, 60, 28, 94)],
    },
  ],
  flexiones: [
    { ...recto([18, 88], 67, 1), m: [80, 92], pie: 70 },
    { ...recto([18, 88], 82, 1), m: [80, 92], pie: 70 },
  ],
  fondos: [
    {
      c: [46, 52],
      t: 8,
      m: [50, 53],
      p: [32, 84],
      pie: 100,
      en: [linea(30, 56, 76, 56), linea(72, 56, 72, 94)],
    },
    {
      c: [43, 68],
      t: 24,
      m: [50, 53],
      p: [26, 90],
      pie: 100,
      en: [linea(30, 56, 76, 56), linea(72, 56, 72, 94)],
    },
  ],
  press_banda: [
    {
      c: [50, 54],
      t: 4,
      m: [60, 38],
      p: [60, 92],
      p2: [40, 92],
      en: [linea(6, 20, 6, 94), linea(6, 37, 60, 38)],
    },
    {
      c: [50, 54],
      t: 4,
      m: [77, 33],
      p: [60, 92],
      p2: [40, 92],
      en: [linea(6, 20, 6, 94), linea(6, 37, 77, 33)],
    },
  ],
  press_militar: [
    { ...DE_PIE, m: [59, 29], en: ['disco'] },
    { ...DE_PIE, m: [51, 3], en: ['disco'] },
  ],
  press_hombro_mancuernas: [
    { ...DE_PIE, m: [59, 26], en: ['pesa'] },
    { ...DE_PIE, m: [52, 3], en: ['pesa'] },
  ],
  elevacion_lateral: [
    { frente: true, m: [14, 55] },
    { frente: true, m: [34, 29] },
  ],
  pajaros: [
    { frente: true, doblado: true, m: [8, 70] },
    { frente: true, doblado: true, m: [35, 40] },
  ],
  dominadas: [
    { c: [50, 60], t: 0, m: [51, 9], p: [26, 82], pie: 110, en: [['fija', 51, 9]] },
    { c: [45, 43], t: 0, m: [53, 10], p: [32, 76], pie: 110, en: [['fija', 53, 10]] },
  ],
  jalon: [
    {
      c: [44, 70],
      t: -3,
      m: [54, 21],
      p: [64, 92],
      en: [
        linea(54, -8, 54, 21),
        ['barra', 54, 21],
        linea(34, 76, 54, 76),
        linea(44, 76, 44, 94),
        ['punto', 58, 65, 4],
      ],
    },
    {
      c: [44, 70],
      t: -14,
      m: [52, 46],
      p: [64, 92],
      en: [
        linea(54, -8, 52, 46),
        ['barra', 52, 46],
        linea(34, 76, 54, 76),
        linea(44, 76, 44, 94),
        ['punto', 58, 65, 4],
      ],
    },
  ],
  remo_barra: [
    { c: [36, 57], t: 62, m: [59, 71], p: [48, 92], en: ['disco'] },
    { c: [36, 57], t: 62, m: [49, 58], p: [48, 92], en: ['disco'] },
  ],
  remo_mancuerna: [
    {
      c: [38, 54],
      t: 78,
      m: [62, 75],
      m2: [68, 70],
      p: [30, 92],
      p2: [26, 69],
      pie2: 180,
      en: ['pesaL', linea(20, 74, 80, 74), linea(26, 74, 26, 94), linea(74, 74, 74, 94)],
    },
    {
      c: [38, 54],
      t: 78,
      m: [50, 58],
      m2: [68, 70],
      p: [30, 92],
      p2: [26, 69],
      pie2: 180,
      en: ['pesaL', linea(20, 74, 80, 74), linea(26, 74, 26, 94), linea(74, 74, 74, 94)],
    },
  ],
  remo_polea: [
    {
      c: [30, 76],
      t: 16,
      m: [62, 60],
      p: [66, 84],
      pie: -80,
      en: [
        linea(62, 60, 92, 66),
        linea(92, 40, 92, 94),
        linea(72, 72, 72, 94),
        linea(18, 82, 48, 82),
        linea(24, 82, 24, 94),
      ],
    },
    {
      c: [30, 76],
      t: -6,
      m: [42, 62],
      p: [66, 84],
      pie: -80,
      en: [
        linea(42, 62, 92, 66),
        linea(92, 40, 92, 94),
        linea(72, 72, 72, 94),
        linea(18, 82, 48, 82),
        linea(24, 82, 24, 94),
      ],
    },
  ],
  remo_invertido: [
    {
      ...recto([87, 89], 73, -1),
      m: [31, 48],
      pie: -80,
      en: [['fija', 31, 48]],
    },
    {
      ...recto([87, 89], 58, -1),
      m: [33, 48],
      pie: -80,
      en: [['fija', 33, 48]],
    },
  ],
  remo_banda: [
    { ...DE_PIE, m: [73, 42], en: [linea(94, 20, 94, 94), linea(73, 42, 94, 46)] },
    { ...DE_PIE, m: [53, 45], en: [linea(94, 20, 94, 94), linea(53, 45, 94, 46)] },
  ],
  curl_biceps: [
    { ...DE_PIE, m: [54, 53.5], en: ['pesa'] },
    { ...DE_PIE, m: [60, 32], en: ['pesa'] },
  ],
  curl_martillo: [
    { ...DE_PIE, m: [54, 53.5], en: ['pesaL'] },
    { ...DE_PIE, m: [60, 32], en: ['pesaL'] },
  ],
  extension_triceps: [
    { ...DE_PIE, m: [39, 22], en: [['pesaV', 36, 27]] },
    { ...DE_PIE, m: [50, 3], en: [['pesaV', 50, 1]] },
  ],
  triceps_polea: [
    { ...DE_PIE, t: 6, m: [63, 36], en: [linea(68, -8, 63, 36), ['barra', 63, 36]] },
    { ...DE_PIE, t: 6, m: [60, 53], en: [linea(68, -8, 60, 53), ['barra', 60, 53]] },
  ],
  fondos_banco: [
    {
      c: [39, 65],
      t: -8,
      m: [31, 66],
      p: [70, 89],
      pie: -60,
      en: [linea(8, 69, 34, 69), linea(13, 69, 13, 94), linea(29, 69, 29, 94)],
    },
    {
      c: [42, 81],
      t: -8,
      m: [31, 66],
      p: [74, 90],
      pie: -60,
      en: [linea(8, 69, 34, 69), linea(13, 69, 13, 94), linea(29, 69, 29, 94)],
    },
  ],
  plancha: [
    { c: [55, 75], t: 98, cabeza: 80, m: [93, 92], p: [23, 90], pie: 180 },
    { ...recto([17, 88], 79, 1), m: [93, 92], pie: 70 },
  ],
  bird_dog: [
    { c: [46, 71], t: 80, m: [71, 92], p: [27, 90], pie: 180 },
    { c: [46, 71], t: 80, m: [96, 61], m2: [71, 92], p: [27, 90], pie: 180, p2: [8, 66], pie2: 110 },
  ],
  elevacion_piernas: [
    { c: [50, 51], t: 0, m: [50, 0], p: [46, 86], pie: 90, en: [['fija', 50, 0]] },
    { c: [50, 51], t: 0, m: [50, 0], p: [88, 47], pie: -40, en: [['fija', 50, 0]] },
  ],
  paseo_granjero: [
    { c: [42, 55], t: 2, m: [43, 55], p: [56, 91], p2: [28, 89], pie2: 35, en: ['pesaL'] },
    { c: [56, 55], t: 2, m: [57, 55], p: [42, 89], pie: 35, p2: [70, 91], en: ['pesaL'] },
  ],
};
