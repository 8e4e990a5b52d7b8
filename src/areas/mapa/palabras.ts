// What people type when they look for a place: without accents, as the search compares them. Modules bring their own.

export const OTRAS_PALABRAS: Readonly<Record<string, string>> = {
  'La semana':
    'menu comidas cenas platos planificar semanal invitados fuera restaurante hambre sobras amigos manana',
  Recetario: 'recetas platos cocinar libro',
  'Sesión de cocina': 'batch cooking domingo preparar temporizador cronometro',
  Lista: 'compra super supermercado precios productos falta comprar',
  Despensa: 'nevera caducidad caduca ticket tique recibo escanear codigo barras alimentos estropea',
  Congelador: 'congelados raciones tupper',
  Antojos: 'caprichos deseos regalos quiero comprar',
  Mes: 'calendario agenda citas eventos reunion apuntar dentista peluqueria visitas huespedes invitados invitar amigos amigas cena cenar comer viene',
  'Semana tipo': 'horario rutina trabajo turnos teletrabajo festivos vacaciones',
  Recordatorios:
    'recuerdame avisame avisar itv seguro coche caldera dni pasaporte carnet conducir caduca dentista revision',
  Pendientes: 'limpieza limpiar aspiradora tareas casa',
  Estancias: 'habitaciones cuartos limpieza',
  Listas: 'notas apuntar cosas hacer',
  Frecuencias: 'cada cuanto limpieza anadir nueva tarea',
  Cuerpo: 'peso entreno ejercicio pasos sueno dormir energia adelgazar engordar',
  Dinero:
    'gastos ingresos banco movimientos extracto cuentas excel pdf importar bizum apuntar nomina sueldo hipoteca alquiler deudas prestamo presupuesto ahorrar tarjeta efectivo pagar recibos suscripciones impuestos irpf renta hacienda',
  Médico: 'citas doctor vacunas dentista ginecologo',
  'Fuera de casa': 'viajes vuelos vacaciones maletas finde escapada puente hotel boda',
  'La casa':
    'compartir invitar codigo pareja familia piso companeros reparto ramitas mujer marido medias debe',
  'El bote': 'gastos comunes compartidos',
  Ajustes: 'cuenta google entrar sesion iniciar cerrar contrasena sincronizar nube otro movil ordenador',
  Asistente: 'preguntar ayuda hablar voz chat ia',
  'Ajustes del asistente': 'clave modelo ia',
  Perfil:
    'dieta vegano vegetariano sexo edad nacimiento modulos encender apagar quitar ocultar alergias alergenos intolerancias intolerante gluten celiaco celiaca celiaquia lactosa leche huevo frutos secos marisco pescado cacahuete soja come gusta hijo hija',
  'Ajustes de salud': 'peso altura reloj conectar health connect samsung strava',
  'Ajustes de comida':
    'dieta calorias kcal proteina objetivos menu comensales cuantos somos personas familia barato equipo horno cocina hijos ninos bebe',
  Supermercados: 'tiendas precios dia de la compra super mercadona caro',
  Avisos: 'notificaciones recordatorios alarmas silenciar sonido suena molesta',
  'Mis datos':
    'copias de seguridad copia exportar importar restaurar borrar backup deshacer diagnostico registro empezar de cero novedades que ha cambiado pdf movil nuevo roto perdido cambiar pasar ordenador guardar equivocado',
  Todo: 'instalar aplicacion',
  Tema: 'oscuro claro noche modo colores apariencia',
  Jubilación: 'pension',
  Entrenar: 'gimnasio pesas series rutina fuerza',
  Correr: 'maraton carrera strava gpx ritmo',
  Tengo: 'inversiones fondos acciones ahorro saldo cuentas patrimonio',
  Fijos: 'suscripciones presupuesto metas ahorro bizum',
  Flujo: 'gastos ingresos categorias tendencias',
  Sueldo: 'nomina salario irpf retencion pagas',
  Deudas: 'hipoteca prestamo cuotas credito',
  'Dentro de unos años': 'ahorro inversion interes',
  Documentos: 'dni pasaporte carnet caduca',
  Suscripciones: 'cuotas mensuales recibos',
  'Al llegar a casa': 'wifi presencia',
  'Créditos y privacidad': 'licencias datos que sale',
};
